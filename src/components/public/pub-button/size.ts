import type { InjectionKey } from 'vue'

export type ButtonSize = 'large' | 'medium' | 'small' | 'mini'

/** The size of the buttons inside a bar, unless they name their own. */
export const BUTTON_SIZE: InjectionKey<ButtonSize> = Symbol('button size')
