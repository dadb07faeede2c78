import type { Section, Value } from '../section'
import { finance } from './finance'
import { goods } from './goods'
import { purchase } from './purchase'
import { sale } from './sale'
import { storage } from './storage'
import { visit } from './visit'

/** In the order of the page. */
export const SECTIONS: Section[] = [sale, purchase, storage, finance, goods, visit]

export const DEFAULTS: Record<string, Value> = Object.assign({}, ...SECTIONS.map(({ defaults }) => defaults))

const WHEN_ON: Section['whenOn'] = Object.assign({}, ...SECTIONS.map(({ whenOn }) => whenOn))
const WHEN_OFF: Section['whenOff'] = Object.assign({}, ...SECTIONS.map(({ whenOff }) => whenOff))

/** All values that an answer changes: some switches also set others. */
export function changesWith(key: string, value: Value): Record<string, unknown> {
  const followers = value === true ? WHEN_ON : value === false ? WHEN_OFF : {}
  return { [key]: value, ...followers?.[key] }
}
