const MOBILE = /1[3-9]\d{9}/
const LANDLINE = /(?:\d{3,4}-)?\d{7,8}/
const STRICT = new RegExp(`${MOBILE.source}|${LANDLINE.source}`)

/** The first number in a text: any run of digits, or with `strict` only what looks like a phone number. */
export function findNumber(text: string, strict = false): string {
  return text.match(strict ? STRICT : /\d+/)?.[0] ?? ''
}
