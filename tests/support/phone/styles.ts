import type { Frame } from '@playwright/test'

function findBare(): string[] {
  const rulesOf = (sheet: CSSStyleSheet) => {
    try {
      return [...sheet.cssRules].map(rule => rule.cssText)
    }
    catch {
      // A page without styles has no file.
      return []
    }
  }
  const css = [...document.styleSheets].flatMap(rulesOf).join('')
  const firstUsers = new Map<string, Element>()
  for (const element of document.querySelectorAll('#app *')) {
    for (const name of element.getAttributeNames()) {
      const scope = /^data-v-[\da-f]{8}/.exec(name)?.[0]
      if (scope && !firstUsers.has(scope))
        firstUsers.set(scope, element)
    }
  }
  return [...firstUsers]
    // The library's form has a scoped style with nothing in it.
    .filter(([scope, element]) => !css.includes(scope) && !element.classList.contains('uni-forms'))
    .map(([, element]) => `<${element.localName} class="${element.className}">`)
}

/** The first element of each component whose scoped styles the page hasn't got. */
export function bareComponents(page: Pick<Frame, 'evaluate'>): Promise<string[]> {
  return page.evaluate(findBare)
}
