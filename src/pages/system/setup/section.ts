/*
 * The business setup is described as data: each section lists its questions in the order in which
 * the manager reads them, and says which values follow a switch.
 */

/** A number as the user typed it, or as the back end gave it. */
export type Typed = string | number

export type Value = boolean | Typed

export interface Option {
  value: boolean | number
  label: string
  help?: string
}

/** Amounts get two decimals and counts keep their digits only; the others stay as they were typed. */
export type EntryKind = 'amount' | 'count' | 'number' | 'text'

export interface Entry<Key> {
  key: Key
  /** What stands around the input. */
  before?: string
  after?: string
  kind?: EntryKind
}

interface Question<Key> {
  question?: string
  help?: string
  /** The question is shown only while all these switches are on. Hiding it doesn't change its answer. */
  needs?: Key[]
}

/** A choice among a few options. */
interface ChoiceField<Key> extends Question<Key> {
  key: Key
  options: Option[]
}

/** A switch as a tick box. */
interface TickField<Key> extends Question<Key> {
  key: Key
  tick: string
}

interface EntryField<Key> extends Question<Key> {
  entries: Entry<Key>[]
}

/** A word from one of the tenant's own lists. */
interface WordField<Key> extends Question<Key> {
  key: Key
  dictCode: string
}

/** The steps that a sale bill goes through, drawn as a chart. */
interface FlowField<Key> extends Question<Key> {
  flow: true
}

export type Field<Key = string> = ChoiceField<Key> | TickField<Key> | EntryField<Key> | WordField<Key> | FlowField<Key>

type Followers<Key extends PropertyKey> = { [key in Key]?: { [follower in Key]?: Value } }

export interface Section<Defaults extends Record<string, Value> = Record<string, Value>> {
  name: string
  /** The element id of the section's card on the page. */
  anchor: string
  /** For keys that the back end doesn't give. */
  defaults: Defaults
  /** Other values that change when a switch is turned on, or off. */
  whenOn?: Followers<keyof Defaults>
  whenOff?: Followers<keyof Defaults>
  fields: Field<keyof Defaults & string>[]
}

/** Makes TypeScript check that a section's fields only use keys of its own `defaults`. */
export function defineSection<Defaults extends Record<string, Value>>(section: Section<Defaults>): Section {
  return section as unknown as Section
}

export const STRICT: Option[] = [{ value: true, label: '严格控制' }, { value: false, label: '不控制' }]
export const ALLOWED: Option[] = [{ value: false, label: '不允许' }, { value: true, label: '允许' }]
