import type { DefineComponent } from 'vue'

interface SwipeOption {
  text: string
  style?: Record<string, string>
}

interface Chosen {
  /** The chosen option, as the page made it. `never` lets a handler name the type, which only the page knows. */
  content: never
  index: number
  position: 'left' | 'right'
}

/** The kit's own file mixes scripts for several platforms, which no type check can read. */
declare const item: DefineComponent<{
  show?: 'none' | 'left' | 'right'
  disabled?: boolean
  autoClose?: boolean
  threshold?: number
  leftOptions?: SwipeOption[]
  rightOptions?: SwipeOption[]
  onClick?: (chosen: Chosen) => void
  onChange?: (shown: string) => void
}>

export default item
