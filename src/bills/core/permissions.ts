/** Codes of the actions that the server grants, by the names under which the pages ask for them. */
export const ACTION_CODES = {
  new: 10,
  new_copy: 13,
  bill_detail: 91,
  update: 20,
  btc_put: 33,
  btc_detail: 34,
  cancel: 35,
  btc_list: 37,
  btc_remove: 38,
  btc_clear: 39,
  active: 42,
  inactive: 44,
  red: 46,
  approval: 50,
  deapproval: 52,
  fee_active: 94,
  print: 65,
  update_settle: 102,
  departure: 122,
  cancel_departure: 123,
  delivery: 124,
  cancel_delivery: 125,
  send_out: 75,
  take_over: 76,
  send_and_take: 77,
  cancel_send_out_batch: 97,
  profitloss_compare: 85,
  cancel_compare: 81,
  view_compare: 88,
  profitloss_cancel: 86,
  profitloss_view: 87,
  profitloss_create: 92,
  profitloss_inactive: 101,
  billcomparing: 55,
  quick_active: 128,
  single_quick_active: 128,
  quick_inactive: 129,
  over: 103,
  anti_over: 108,
} as const

export type Permission = keyof typeof ACTION_CODES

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
  const entries = Object.entries(ACTION_CODES).map(([name, code]) => [name, getTblRowBtnPerm(grants, key, code)])
  return Object.fromEntries(entries) as Permissions
}
