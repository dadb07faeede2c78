import type { InjectionKey, Ref } from 'vue'
import { inject, provide } from 'vue'
import { isWeb, systemInfo } from '@/platform/system'

/** A number, or the text of one: a numeric input takes either. */
export type NumberLike = number | string | null | undefined

/** The selected part of a text; for a plain caret both are the same. */
interface TextRange {
  start: number
  end: number
}

/** The text that is being typed, with its selection. */
export interface TypedText extends TextRange {
  text: string
}

/** What a numeric input tells the keyboard that is to serve it. */
export interface KeyboardOptions {
  /** Names the input in the keyboard's events. */
  key: string
  value?: NumberLike
  /** The part of the value that is selected. */
  section?: TextRange
  /** The input's box on screen; the page scrolls it clear of the keyboard once it is known. */
  input?: Promise<UniApp.NodeInfo | null>
  /** Digits after the point. */
  decimal?: NumberLike
  isNegative?: boolean | string
  isPositive?: boolean | string
  min?: NumberLike
  max?: NumberLike
  isVibrate?: boolean | string
  /** False keeps the keyboard up after its confirm key. */
  confirmClose?: boolean | string
}

/** The keyboard that a page frame offers to everything inside it. */
export interface DigitalKeyboard {
  openDigitalKeyboard: (options: KeyboardOptions) => void
  hideDigitalKeyboard: () => void
  /** Replaces the typed text, if it belongs to the input `key`. A text of the same number stays: "1." isn't replaced by 1. */
  setDigitalKeyboardValue: (key: string, value: NumberLike) => void
  /** The key of the input being typed into; empty while the keyboard is down. */
  servedInput: Readonly<Ref<string>>
  typed: Readonly<Ref<TypedText>>
  /** In px: the height of the page's own bar that stands on top of the keyboard. */
  barAbove: Ref<number>
}

const KEYBOARD: InjectionKey<DigitalKeyboard> = Symbol('digital keyboard')

export function provideDigitalKeyboard(keyboard: DigitalKeyboard): void {
  provide(KEYBOARD, keyboard)
}

/** The keyboard of the nearest page frame; nothing outside any frame. */
export function useDigitalKeyboard(): DigitalKeyboard | undefined {
  return inject(KEYBOARD, undefined)
}

/**
 * For a popup: its inputs use the page's keyboard, but the page doesn't scroll for them, since that
 * wouldn't move the popup clear of the keyboard.
 */
export function provideKeyboardOverPage(): void {
  const keyboard = useDigitalKeyboard()
  if (keyboard) {
    provideDigitalKeyboard({
      ...keyboard,
      openDigitalKeyboard: options => keyboard.openDigitalKeyboard({ ...options, input: undefined }),
    })
  }
}

/** What the keyboard sends to the input with that key, on the app's event bus. */
export function keyboardEvents(key: string) {
  return {
    /** The text, after every key that changes it. */
    input: `digital-keyboard-input-${key}`,
    confirm: `digital-keyboard-confirm-${key}`,
    /** In px, 0 when the keyboard goes down. */
    heightChange: `digital-keyboard-heightChange-${key}`,
  }
}

/** Sent with a code that a scanner has typed while the keyboard was up. */
export const SCANNED_OVER_KEYBOARD = 'digital-keyboard-scan'

interface Closable {
  /** Answers whether it was up. */
  close: () => boolean
}

export interface PageWithKeyboard {
  /** The keyboard that was opened last on the page. */
  digitalKeyboardRef?: Closable
}

function pageInFront(): PageWithKeyboard | undefined {
  return getCurrentPages().at(-1) as PageWithKeyboard | undefined
}

/** A page may hold several frames, each with its own keyboard, but only one keyboard is up. */
export function takeOverPage(keyboard: Closable): void {
  const page = pageInFront()
  if (!page || page.digitalKeyboardRef === keyboard)
    return
  page.digitalKeyboardRef?.close()
  page.digitalKeyboardRef = keyboard
}

/** Closes the on-screen keyboard of the page in front. Answers whether it was up. */
export function closePageKeyboard(): boolean {
  return pageInFront()?.digitalKeyboardRef?.close() ?? false
}

/**
 * Closes the keyboard on a back press, as the phone closes its own, and tells whether it was up: then
 * the page stays. A browser has no back key, only an arrow, and that leaves the page.
 */
export function keyboardTakesBack(): boolean {
  return !isWeb() && closePageKeyboard()
}

/** In px: a margin of 8 and four rows of keys. */
export const KEYBOARD_HEIGHT = 232

/** In px, with the strip at the bottom that the phone's own bar covers: the keyboard stands above it. */
export function heightWithInset(): number {
  return KEYBOARD_HEIGHT + (systemInfo().safeAreaInsets?.bottom ?? 0)
}
