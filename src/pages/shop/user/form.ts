import type { ShopUser } from '@/api/shopUser'
import type { Field, Option } from '@/composables/records/fields'
import type { Choosable } from '@/composables/selector/params'
import { omit, pick } from 'es-toolkit'
import { isMobile } from '@/common/utils/validate'
import { namesIn } from '@/composables/records/names'
import { isIn, isWaiting, STATE } from './shopUsers'

export interface UserForm extends ShopUser {
  /** The switch. `state` follows it once the shop has agreed. */
  checkState: boolean
  typedPassword: string
}

const NOBODY: ShopUser = { id: '', UName: '', Phone: '', state: STATE.ENABLED, tenantId: '' }

export const formOf = (user = NOBODY): UserForm => ({ ...user, checkState: isIn(user, STATE.ENABLED), typedPassword: '' })

export const withoutBlanks = (text?: string) => (text ?? '').replace(/\s/g, '')

export function bodyOf(form: UserForm, Pwd?: string): ShopUser {
  return { ...omit(form, ['State', 'checkState', 'typedPassword']), Pwd }
}

/** What a save changes. */
export const savedPart = (user: ShopUser) => pick(user, ['UName', 'Phone', 'Pwd', 'CustomerID', 'UserGroupID', 'remark'])

export function groupsOf({ UserGroupID, UserGroupName }: ShopUser): Choosable[] {
  const names = (UserGroupName ?? '').split(',')
  return namesIn(UserGroupID).map((id, place) => ({ id, name: names[place] ?? '' }))
}

export function withGroups(groups: Choosable[]): Partial<ShopUser> {
  return { UserGroupID: groups.map(({ id }) => id).join(','), UserGroupName: groups.map(({ name }) => name).join(',') }
}

function withCustomer(chosen?: Option & { code?: string }): Partial<ShopUser> {
  return { CustomerID: chosen ? String(chosen.id) : null, CustomerName: chosen?.name ?? null, CustomerNumber: chosen?.code ?? null }
}

interface Circumstances {
  isEditing: boolean
  /** A user who was opened for his review can be saved without a customer. */
  needsCustomer: boolean
  hasPassword: () => boolean
  chooseGroups: () => void
}

export function fieldsOf({ isEditing, needsCustomer, hasPassword, chooseGroups }: Circumstances): Field<UserForm>[][] {
  /** Typed while the user is edited, and a plain text before. */
  function typed(field: Field<UserForm> & { kind: 'text' }): Field<UserForm> {
    const { label, required, key } = field
    return isEditing ? field : { kind: 'fact', label, required, text: form => form[key] as string }
  }
  const unspaced = (key: 'UName' | 'Phone') => ({ key, changed: (form: UserForm) => form[key] = withoutBlanks(form[key]) })
  const password = { label: '登录密码', required: '登录密码不能为空' }

  return [
    [
      {
        kind: 'choice',
        label: '关联客户',
        key: 'CustomerID',
        nameKey: 'CustomerName',
        clearable: true,
        required: '关联用户不能为空',
        needed: () => needsCustomer,
        takes: withCustomer,
        from: {
          selector: 'customer',
          storageKey: '_selectCustomerList',
          params: { backLevel: 1, destUrl: '', multiple: false, defaultQueryParam: { status: false } },
        },
      },
      { kind: 'fact', label: '用户分组', placeholder: '请选择', text: ({ UserGroupName }) => UserGroupName, open: chooseGroups },
    ],
    [
      typed({ kind: 'text', label: '用户名称', ...unspaced('UName'), required: '用户名称不能为空' }),
      typed({ kind: 'text', label: '手机号码', ...unspaced('Phone'), required: '手机号不能为空', check: text => !isMobile(text) && '请输入正确的手机号' }),
      isEditing
        ? { kind: 'slot', ...password, slot: 'password', text: () => hasPassword() ? '********' : '' }
        : { kind: 'fact', ...password, text: () => '********' },
      typed({ kind: 'text', label: '备注', key: 'remark', long: true, placeholder: '请输入备注' }),
    ],
    [{ kind: 'switch', label: '启停用', key: 'checkState', shown: form => !isWaiting(form) }],
  ]
}
