import type { ComponentPublicInstance } from 'vue'

type Create = (page?: object) => UniApp.SelectorQuery

/**
 * A phone looks for a component on the page that is on top, be it another one by now, and then never
 * answers. From now on it looks where the component stands, for libraries too.
 */
export function measureOnOwnPage(): void {
  // #ifdef APP-PLUS
  const create: Create = uni.createSelectorQuery
  uni.createSelectorQuery = (page?: object) => Object.assign(create(page), {
    in: (component?: ComponentPublicInstance) => create(component?.$root ?? undefined).in(component),
  })
  // #endif
}
