const MOBILE = /1[3-9]\d{9}/
const LANDLINE = /(?:\d{3,4}-)?\d{7,8}/
const STRICT = new RegExp(`${MOBILE.source}|${LANDLINE.source}`)
/** A mobile number as the phone's contacts write it: 138 0000 0001, perhaps after +86. */
const IN_GROUPS = /(?:\+86[\s-]?)?1[3-9]\d[\s-]?\d{4}[\s-]?\d{4}(?!\d)/
/** An area code that stands apart or in brackets: 0571 87654321, （0571）8765 4321. */
const AREA_APART = /0\d{2,3}[)）\s－—-]+\d{3,4}[\s-]?\d{4}(?!\d)/
/** At least 7 digits in a row, without an extension that may follow; or else any digits, also with hyphens: 400-800-1234. */
const DIGITS = /\d{7,}|\d+(?:-\d+)*/
const ANY = new RegExp([IN_GROUPS, AREA_APART, DIGITS].map(({ source }) => source).join('|'))

/** The first number in a text: any digits, or with `strict` only what looks like a phone number. */
export function findNumber(text: string, strict = false): string {
  return text.match(strict ? STRICT : ANY)?.[0].replace(/[^\d+-]/g, '') ?? ''
}
