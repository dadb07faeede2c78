import type { KeyboardOptions, NumberLike, TypedText } from '@/composables/pageKeyboard'
import { calc } from '@/common/utils/calc'

/** What may be typed. */
interface TypingRules {
  decimals: number
  min: number
  max: number
}

const LEADING_NUMBER = /^\s*[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?/i

/** The shortest text of the number that a text begins with: 0.50 is 0.5, and a lone minus nothing. */
export function numberText(value: NumberLike): string {
  const [number] = LEADING_NUMBER.exec(String(value ?? '')) ?? []
  return number ? calc(number).toFixed() : ''
}

export function caretAtEnd(text: string): TypedText {
  return { text, start: text.length, end: text.length }
}

/**
 * The text after the page has set the input's value. A page that stores numbers sets 1 while the user types
 * "1.": the point must stay, or his 1.5 becomes 15.
 */
export function takeValue(typed: TypedText, value: NumberLike): TypedText {
  const text = numberText(value)
  return text === numberText(typed.text) ? typed : caretAtEnd(text)
}

/** The rules of an input. A bound that is no number bounds nothing. */
export function typingRules(input: Pick<KeyboardOptions, 'decimal' | 'min' | 'max'>): TypingRules {
  return {
    decimals: Number(input.decimal) || 0,
    min: bound(input.min, -Infinity),
    max: bound(input.max, Infinity),
  }
}

/** Whether an input takes no negative numbers. Its flags may be given as text. */
export function isUnsigned({ isNegative, isPositive }: Pick<KeyboardOptions, 'isNegative' | 'isPositive'>): boolean {
  return String(isNegative) === 'false' || String(isPositive) === 'true'
}

function bound(value: NumberLike, none: number): number {
  const number = Number.parseFloat(String(value))
  return Number.isNaN(number) ? none : number
}

/** The text with a digit, "-" or "." typed at the caret; the same record when the key is refused. */
export function typeKey(typed: TypedText, key: string, rules: TypingRules): TypedText {
  const before = typed.text.slice(0, typed.start)
  const after = typed.text.slice(typed.end)
  if (isRefused(before, after, key, rules.decimals))
    return typed
  // A lone zero gives way to the digit behind it.
  const kept = /^-?0$/.test(before) && key !== '.' ? before.slice(0, -1) : before
  return withinBounds({ text: kept + key + after, ...caretAt(kept.length + 1) }, rules)
}

function isRefused(before: string, after: string, key: string, decimals: number): boolean {
  if (after.startsWith('-'))
    return true
  if (key === '-')
    return before !== ''
  if (key === '.')
    return before.includes('.') || after.includes('.') || !decimals || after.length > decimals
  const [, fraction] = before.split('.')
  if (fraction !== undefined)
    return fraction.length + after.length >= decimals
  const whole = before.replace('-', '')
  return key === '0' && (whole === '0' || (!whole && after.startsWith('0')))
}

/** Removes the selection, or the character left of a plain caret. */
export function eraseBack(typed: TypedText, rules: TypingRules): TypedText {
  const { text, start, end } = typed
  if (!end)
    return typed
  const from = start === end ? start - 1 : start
  return withinBounds({ text: text.slice(0, from) + text.slice(end), ...caretAt(from) }, rules)
}

function caretAt(position: number) {
  return { start: position, end: position }
}

/** A text beyond a bound becomes the bound, also while the number is still being typed. */
function withinBounds(typed: TypedText, { min, max }: TypingRules): TypedText {
  const number = Number.parseFloat(typed.text)
  const bounded = Math.max(Math.min(number, max), min)
  return Object.is(bounded, number) ? typed : caretAtEnd(numberText(bounded))
}
