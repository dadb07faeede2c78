import type { SelectorPage, SelectorParams } from '../selector/params'
import type { AnsweringPage } from '../useHandOver'
import type { CategoryTree } from '@/api/category'
import { isPresent } from '@/common/utils/validate'

export interface Option {
  id: string | number | boolean
  name: string
}

/** Options that the form knows. */
export interface KnownOptions {
  options: () => Option[]
  isSearched?: boolean
  /** Asks again for options that couldn't be had when the form opened. Resolves with nothing, or false, if they still can't. */
  renew?: () => Promise<unknown>
}

/** Where the options of a choice come from. */
type Source
  = | KnownOptions
    /** A dictionary of the tenant whose values are numbers. */
    | { dictionary: string }
    /** A word list that the tenant keeps: the text is the value. */
    | { words: string }
    | { picker: 'employee' | 'brand', attrs?: object }
    | { selector: SelectorPage, storageKey: string, params?: SelectorParams }
    | {
      tree: CategoryTree
      placeholder: string
      title?: string
      /** Any node can be chosen, not only an end node. */
      anyNode?: boolean
      /** The picker stays open until a node is accepted. */
      accepts?: (node: Option) => Promise<boolean>
    }

/** A page on which a missing option is made. It answers with the new one. */
export interface Addition extends AnsweringPage<void, Option> {
  right: string
}

type Key<M> = keyof M & string

interface Row<M> {
  label: string
  shown?: (model: M) => unknown
  locked?: (model: M) => unknown
  /** Makes the field required. This is the message while it is empty. */
  required?: string
  /** The field is required only while this is true. */
  needed?: (model: M) => unknown
  /** What is wrong with a value that is there; nothing when it is right. */
  check?: (text: string, model: M) => string | false | undefined
  placeholder?: string
  /** Runs when the user has changed the value. */
  changed?: (model: M) => void
  /** See `within`. */
  part?: (model: M) => object
}

interface Stored<M> extends Row<M> {
  key: Key<M>
}

export type Field<M>
  /** `scans` adds a scan button to the form, `calls` a call button to the info page. A `long` one grows with its text. */
  = | Stored<M> & { kind: 'text', maxlength?: number, scans?: boolean, calls?: boolean, long?: boolean, checksAtOnce?: boolean }
    /** Digits that are a text: a number would lose its leading 0. The page's `slot` stands behind them. */
    | Stored<M> & { kind: 'digits', length: number, slot?: string }
    | Stored<M> & { kind: 'number', decimal: number, min?: number, max?: number, isNegative?: boolean, unit?: (model: M) => string | undefined }
    /** Several choices are a list of ids under `key`, with their options under `nameKey`; one is an id, with its name. */
    | Stored<M> & {
      kind: 'choice'
      from: Source
      nameKey?: Key<M>
      multiple?: boolean
      clearable?: boolean
      addition?: Addition
      /** Other fields of the record that follow from the chosen option, or are emptied when the choice is cleared. */
      takes?: (chosen?: Option) => Partial<M>
    }
    /** `inverse`: on while the value is false. `allows` is asked before it flips. `rests` dims a switch that would only say why it can't flip. */
    | Stored<M> & { kind: 'switch', inverse?: boolean, hint?: string, rests?: (model: M) => boolean, allows?: (isOn: boolean, model: M) => Promise<boolean> }
    /** `everyYear`: only month and day are kept. `start`: where the calendar opens while there is no date. */
    | Stored<M> & { kind: 'date', everyYear?: boolean, start?: string }
    /** `picture`: one file as JSON text. `gallery`: several, with a main one, as JSON text. `attachments`: ids joined by commas. */
    | Stored<M> & { kind: 'picture' | 'gallery' | 'attachments' }
    /** An address, beside which the model has `latitude` and `longitude`. */
    | Stored<M> & { kind: 'place', checksAtOnce?: boolean }
    /** A text that is worked out; with `open`, a tap leads to where it is changed. */
    | Row<M> & { kind: 'fact', text: (model: M) => string | number | null | undefined, open?: (model: M) => void }
    /** The page draws the value, in its slot of that name; without a label, the whole row. `text` is what gets checked. */
    | Row<M> & { kind: 'slot', slot: string, text?: (model: M) => string | undefined }

export type Model = Record<string, unknown>
export type FieldOf<Kind extends Field<Model>['kind']> = Field<Model> & { kind: Kind }

interface Heading {
  title?: string
  /** Tells the rows of a list apart. */
  key?: string | number
  /** At the end of the title: a word, or an icon that it labels. */
  action?: { text: string, icon?: string, run: () => void }
  /** Nothing in it can be changed. */
  isLocked?: boolean
}

/** Fields that stand together, on the record or on one row of its lists. */
export interface Block extends Heading {
  model: Model
  fields: Field<Model>[]
}

export function block<M extends object>(model: M, fields: Field<M>[], heading: Heading = {}): Block {
  return { model, fields, ...heading } as unknown as Block
}

/** Fields of a part of the record, such as its `baseInfo`, to be listed among the record's own fields. */
export function within<M, Part extends object>(part: (model: M) => Part, fields: Field<Part>[]): Field<M>[] {
  return fields.map(field => ({ ...field, part }) as unknown as Field<M>)
}

/** The fields that a block shows, each with the model that it stands on. */
export function rowsOf({ model: whole, fields, isLocked }: Block) {
  return fields.flatMap((field, place) => {
    const model = field.part?.(whole) as Model | undefined ?? whole
    const isShown = !field.shown || field.shown(model)
    return isShown ? { field, model, place, disabled: Boolean(isLocked || field.locked?.(model)) } : []
  })
}

export interface Tab {
  /** A page with one tab shows no tab bar. */
  text?: string
  blocks?: Block[]
  /** The page's slot for what follows the blocks. */
  slot?: string
}

export function isBlank(value: unknown): boolean {
  return !isPresent(value) || (Array.isArray(value) && !value.length)
}

export const isRequired = (field: Field<Model>, model: Model) => Boolean(field.required && (!field.needed || field.needed(model)))

export function valueOf(field: Field<Model>, model: Model): unknown {
  return field.kind === 'fact' || field.kind === 'slot' ? field.text?.(model) : model[field.key]
}

/** What is wrong with a field, as the user reads it; empty when it is right. */
export function objectionTo(field: Field<Model>, model: Model): string {
  const value = valueOf(field, model)
  if (isBlank(typeof value === 'string' ? value.trim() : value))
    return isRequired(field, model) ? field.required! : ''
  return field.check?.(String(value), model) || ''
}

/** Only what the user sees and may change counts: he could not put anything else right. */
export function isTabRight({ blocks = [] }: Tab): boolean {
  return blocks.flatMap(rowsOf).every(({ field, model, disabled }) => disabled || !objectionTo(field, model))
}

/** A check of the length. */
export function atMost(length: number, name: string) {
  return (text: string) => text.length > length && `${name}最多${length}个字符`
}

export const yesOrNo = (): Option[] => [{ id: true, name: '是' }, { id: false, name: '否' }]

/** Rows of an info page that only show what the record holds, by their labels. */
export function texts<M>(keys: Record<string, Key<M>>): Field<M>[] {
  return Object.entries(keys).map(([label, key]) => ({ kind: 'text', label, key }))
}
