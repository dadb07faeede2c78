import type { IFilterXSSOptions } from 'xss'
import { unescape } from 'es-toolkit'
import { FilterXSS } from 'xss'

/*
 * The platform's rich text takes a string of HTML, hands script attributes on to the browser and
 * shows nothing at all for a text with a lone "<". So whatever comes from a server or a user goes
 * through `escapeHtml` or `safeHtml` first.
 */

const CHARACTERS: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', '\'': '&#39;' }

/** Plain text, to stand in HTML exactly as it was written. */
export function escapeHtml(text: string | number | null | undefined): string {
  return String(text ?? '').replace(/[&<>"']/g, character => CHARACTERS[character])
}

const PLAIN_TAGS = `a abbr address article aside b bdi big blockquote br caption center cite code dd del div dl dt em
  fieldset footer h1 h2 h3 h4 h5 h6 header hr i ins label legend li mark nav p pre q rt ruby s section small span strong
  sub sup tbody tfoot thead tt u ul`.split(/\s+/)

const CELL = ['style', 'colspan', 'rowspan', 'height', 'width']

/** The tags that the platform's rich text knows; it drops every other one with all it contains. */
const ALLOWED: Record<string, string[]> = {
  ...Object.fromEntries(PLAIN_TAGS.map(tag => [tag, ['style']])),
  bdo: ['dir', 'style'],
  col: ['span', 'style', 'width'],
  colgroup: ['span', 'style', 'width'],
  font: ['color', 'size', 'style'],
  img: ['alt', 'height', 'src', 'style', 'width'],
  ol: ['start', 'style', 'type'],
  table: ['style', 'width'],
  td: CELL,
  th: CELL,
  tr: CELL,
}

/** Real elements that rich text can't show: they go, and the text in them stays. */
const UNWRAPPED = new Set(`!doctype audio base body button canvas details embed figcaption figure form head html iframe
  input kbd link main math meta noscript object option picture select source strike summary svg textarea title video
  wbr`.split(/\s+/))

/** What Word leaves in a text that was pasted: <o:p>, <![if !supportLists]>, <?xml:namespace …>. */
const OF_WORD = /^(?:(?:[movw]|st1):[a-z]|!\[|\?xml)/

const options: IFilterXSSOptions = {
  whiteList: ALLOWED,
  stripIgnoreTagBody: ['script', 'style'],
  // Any other "tag" is text that only looks like one, such as "<名称>".
  onIgnoreTag: tag => UNWRAPPED.has(tag) || OF_WORD.test(tag) ? '' : undefined,
  // The platform's parser decodes nothing in an attribute: behind the semicolon of "&quot;" any other declaration could begin.
  // The one in ";base64," is harmless, since no declaration begins with "base64,". Pictures in a style need it.
  css: { safeAttrValue: (_: string, value: string) => /;(?!base64,)|["<>]/.test(value) ? '' : value },
}

const filter = new FilterXSS(options)

/**
 * The platform's inputs and rich text draw an object as a part of the page, which could run script. On a phone they do the
 * same with a text that begins like one. A link can bring either.
 */
export function onlyText(text: unknown): string {
  return String(text).replace(/^(?=json:|wxs:)/, ' ')
}

/** HTML with its look and pictures, but with nothing in it that could run. */
export function safeHtml(html: string | null | undefined): string {
  // Nor does the parser end an attribute at a quote behind a backslash: what follows would be further attributes.
  return onlyText(filter.process(html ?? '').replace(/<[^>]+>/g, tag => tag.replace(/\\+("?)/g, (run, quote) => quote || run)))
}

/** What a reader sees of an HTML text, without its look. Only the cells of a table are kept apart. */
export function plainText(html: string | null | undefined): string {
  return unescape(safeHtml(html).replace(/<\/t[dh]>|&nbsp;/g, ' ').replace(/<[^>]*>/g, '')).trim()
}
