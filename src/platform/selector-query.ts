import type { ComponentPublicInstance } from 'vue'

type Create = (page?: object) => UniApp.SelectorQuery

/**
 * A phone looks for a component on the page on top, and never answers if that is another one by now.
 * From now on it looks on the component's own page, for libraries too.
 */
export function measureOnOwnPage(): void {
  // #ifdef APP-PLUS
  const create: Create = uni.createSelectorQuery
  uni.createSelectorQuery = (page?: object) => Object.assign(create(page), {
    in: (component?: ComponentPublicInstance) => create(component?.$root ?? undefined).in(component),
  })
  // #endif
}
