import { readFileSync } from 'node:fs'
import { chunk, groupBy } from 'es-toolkit'

const LOGIN = 'pages/system/login/login'
/** Few enough that no test keeps the others waiting. */
const PAGES_PER_TEST = 12

const registry = JSON.parse(readFileSync('src/pages.json', 'utf8')) as { pages: { path: string }[] }

function areaOf(path: string): string {
  return /^pages\/([^/]+)\//.exec(path)?.[1] ?? 'frame'
}

/** The login page ends the login, so it comes last. */
const paths = [...registry.pages.map(({ path }) => path).filter(path => path !== LOGIN), LOGIN]

/** Every registered page, in groups of one area each. */
export const pageGroups = Object.entries(groupBy(paths, areaOf)).flatMap(([area, ofArea]) =>
  chunk(ofArea, PAGES_PER_TEST).map((paths, index, all) => ({ name: all.length > 1 ? `${area} (${index + 1})` : area, paths })),
)
