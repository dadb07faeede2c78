import { ACTIONS, QUICK_ACTIONS } from './actions'

/** The name of a grant: the key of its action in small letters. `billcomparing` is another name of `verify_bill`. */
export type Permission = Lowercase<keyof typeof ACTIONS | keyof typeof QUICK_ACTIONS> | 'billcomparing'

const CODES = Object.values({ ...ACTIONS, ...QUICK_ACTIONS, BILLCOMPARING: { ...ACTIONS.VERIFY_BILL, key: 'billcomparing' } })
  .map(({ key, code }): [string, number] => [key.toLowerCase(), code])

export type Permissions = Record<Permission, boolean>

/** The screens for which a bill carries its grants. */
export const GRANT_KEYS = {
  list: 'tbList',
  add: 'tbAdd',
  edit: 'tbEdit',
  listRow: 'tbListRow',
  view: 'tbView',
} as const

export type GrantKey = typeof GRANT_KEYS[keyof typeof GRANT_KEYS]

/** By screen, the codes of what the user may do with a bill. */
export type Grants = Partial<Record<string, number[]>>

/** Whether one action is granted: for the buttons of a list's rows. */
export function getTblRowBtnPerm(grants: Grants | undefined, key: GrantKey, code: number): boolean {
  return grants?.[key]?.includes(code) ?? false
}

export function getPageOperPerm(grants: Grants | undefined, key: GrantKey): Permissions {
  const entries = CODES.map(([name, code]) => [name, getTblRowBtnPerm(grants, key, code)])
  return Object.fromEntries(entries) as Permissions
}
