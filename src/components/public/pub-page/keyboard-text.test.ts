import type { NumberLike } from '@/composables/pageKeyboard'
import { expect, it } from 'vitest'
import { caretAtEnd, eraseBack, numberText, takeValue, typeKey, typingRules } from './keyboard-text'

interface Typing {
  keys: string
  text: string
  /** What the input held, with "|" at the caret or on both sides of the selection. */
  from?: string
  decimal?: NumberLike
  min?: NumberLike
  max?: NumberLike
}

function read(marked: string) {
  const [before, selected, after] = marked.split('|')
  const end = after === undefined ? before.length : before.length + selected.length
  return { text: marked.replaceAll('|', ''), start: before.length, end }
}

it.each<Typing>([
  // Signs, points and zeros
  { keys: '1.257', text: '1.25|' },
  { keys: '1.5', decimal: 0, text: '15|' },
  { keys: '1.5', decimal: '0', text: '15|' },
  { keys: '1.2.3', text: '1.23|' },
  { keys: '.5', text: '.5|' },
  { keys: '00', text: '0|' },
  { keys: '07', text: '7|' },
  { keys: '0.05', text: '0.05|' },
  { keys: '-003', text: '-3|' },
  { keys: '--5-', text: '-5|' },
  { from: '0|.5', keys: '3', text: '3|.5' },
  { from: '|0.5', keys: '0', text: '|0.5' },
  { from: '|-5', keys: '1.-', text: '|-5' },
  { from: '12|34', keys: '-5', text: '125|34' },
  // A point may not leave more digits behind it than are allowed
  { from: '1|2345', keys: '.', text: '1|2345' },
  { from: '123|45', keys: '.', text: '123.|45' },
  { from: '1.2345|', keys: '6', text: '1.2345|' },
  { from: '1|.2345', keys: '6', text: '16|.2345' },

  // A key replaces the selection, and a refused key changes neither text nor selection
  { from: '|12.5|', keys: '3', text: '3|' },
  { from: '|12.5|', keys: '.', text: '.|' },
  { from: '|-5|', keys: '-', text: '-|' },
  { from: '|-|5', keys: '3', text: '3|5' },
  { from: '1|2|5', keys: '-', text: '1|2|5' },
  { from: '1|.2|5', keys: '.', text: '1.|5' },

  // Erasing
  { from: '|12.5|', keys: '<', text: '|' },
  { from: '1|2|5', keys: '<', text: '1|5' },
  { from: '12|5', keys: '<<<', text: '|5' },

  // Bounds hold after every key
  { keys: '10000', max: 1000, text: '1000|' },
  { keys: '1', min: 10, text: '10|' },
  { keys: '15', min: '10', text: '105|' },
  { from: '10|', keys: '<', min: 10, text: '10|' },
  { keys: '-7', min: -5, text: '-5|' },
  { keys: '5', max: 0, text: '0|' },
  { keys: '-', min: 1, text: '-|' },
  { keys: '99', min: '', max: 'none', text: '99|' },
])('$from and the keys $keys give $text', ({ keys, text, from = '|', decimal = 2, min, max }) => {
  const rules = typingRules({ decimal, min, max })
  const typed = [...keys].reduce(
    (typed, key) => key === '<' ? eraseBack(typed, rules) : typeKey(typed, key, rules),
    read(from),
  )
  expect(typed).toEqual(read(text))
})

it('keeps the typed text while the owner answers with the same number', () => {
  const typed = read('1|.0')
  expect(takeValue(typed, 1)).toBe(typed)
  expect(takeValue(typed, 10)).toEqual(caretAtEnd('10'))
  expect(takeValue(typed, '')).toEqual(caretAtEnd(''))
})

it('tells a refused key by the unchanged record', () => {
  const typed = caretAtEnd('1.25')
  expect(typeKey(typed, '7', typingRules({ decimal: 2 }))).toBe(typed)
})

it.each<[NumberLike, string]>([
  ['1.', '1'],
  ['0.50', '0.5'],
  ['.5', '0.5'],
  ['-0', '0'],
  ['-', ''],
  ['.', ''],
  ['', ''],
  [null, ''],
  [undefined, ''],
  [Number.NaN, ''],
  ['12abc', '12'],
  [0.0000001, '0.0000001'],
  ['1234567890123456789', '1234567890123456789'],
])('writes %j as the number %j', (value, text) => {
  expect(numberText(value)).toBe(text)
})
