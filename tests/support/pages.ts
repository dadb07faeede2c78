import { readFileSync } from 'node:fs'
import { chunk, countBy, groupBy } from 'es-toolkit'

const LOGIN = 'pages/system/login/login'
/** Few enough that no test keeps the others waiting. */
const PAGES_PER_TEST = 15
/** The group of the pages without an area. Areas that are too small to be worth a start of the app join it. */
const FRAME = 'the frame and small areas'
const SMALL = 4

const registry = JSON.parse(readFileSync('src/pages.json', 'utf8')) as { pages: { path: string }[] }

function areaOf(path: string): string {
  return /^pages\/([^/]+)\//.exec(path)?.[1] ?? FRAME
}

/** The login page ends the login, so it comes last. */
const paths = [...registry.pages.map(({ path }) => path).filter(path => path !== LOGIN), LOGIN]

const sizes = countBy(paths, areaOf)
const areas = groupBy(paths, path => sizes[areaOf(path)] < SMALL ? FRAME : areaOf(path))

/** Every registered page, in groups of one area each. */
export const pageGroups = Object.entries(areas).flatMap(([area, ofArea]) =>
  chunk(ofArea, PAGES_PER_TEST).map((paths, index, all) => ({ name: all.length > 1 ? `${area} (${index + 1})` : area, paths })),
)
