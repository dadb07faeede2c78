import type { StoredOperator } from '../operatorFormStorage'
import type { PhoneProof } from '../phoneProof'
import type { OperatorSave } from '@/api/operator'
import type { Block, Field, KnownOptions } from '@/composables/records/fields'
import type { Choosable } from '@/composables/selector/params'
import { omit } from 'es-toolkit'
import { block } from '@/composables/records/fields'
import { namesIn } from '@/composables/records/names'
import { isAdministrator } from '../constants'
import { blankProof, codeFields, loginOf, PHONE_RULES } from '../phoneProof'

export const SENT_TO = 'updateOperatorInfo'

export type OperatorForm = StoredOperator & PhoneProof & { roleList: Choosable[], roleIds?: string[] }

export const blankOperator = (): OperatorForm => ({ ...blankProof(), isStop: false, roleList: [] })

/** A stored operator only names his roles. One that has been stopped is not among the options. */
export function rolesNamed(names: string[], options: Choosable[]): Choosable[] {
  return options.filter(({ name }) => names.includes(name))
}

export function bodyOf(form: OperatorForm): OperatorSave {
  return { ...loginOf(form), roleList: form.roleList.length ? form.roleList : undefined, remarks: form.remarks ?? undefined }
}

/** The operator as the info page shows him after the save. */
export function recordOf(form: OperatorForm): StoredOperator {
  const roleName = form.roleList.map(({ name }) => name).join(',') || undefined
  return { ...omit(form, ['roleList', 'roleIds']), name: form.employeeName, roleName }
}

/** What the info page shows of a save; the roles stand there in any order. */
export const savedPart = ({ roleName, remarks }: StoredOperator) => ({ roles: namesIn(roleName).sort(), remarks })

const EMPLOYEE: Field<OperatorForm> = {
  kind: 'choice',
  label: '关联员工',
  key: 'employeeId',
  nameKey: 'employeeName',
  clearable: true,
  from: { picker: 'employee', attrs: { defaultParams: { status: null, isExcludeOperator: true }, addBtn: true } },
}

const NO_EMPLOYEE = '请输入关联员工'

export function blocksOf(operator: OperatorForm, roles: KnownOptions, isAdd: boolean): Block[] {
  if (isAdministrator(operator))
    return [block(operator, [EMPLOYEE])]

  const login: Field<OperatorForm>[] = isAdd
    ? [
        { ...EMPLOYEE, required: NO_EMPLOYEE },
        { kind: 'digits', label: '手机号', key: 'phone', length: 11, ...PHONE_RULES },
        ...codeFields(operator, SENT_TO),
      ]
    : [
        { kind: 'fact', label: '关联员工', text: ({ employeeName }) => employeeName, required: NO_EMPLOYEE },
        { kind: 'fact', label: '手机号', text: ({ phone }) => phone, ...PHONE_RULES },
      ]
  return [
    block(operator, login),
    block(operator, [
      { kind: 'choice', label: '所属角色', key: 'roleIds', nameKey: 'roleList', multiple: true, clearable: true, from: { ...roles, isSearched: true } },
      { kind: 'text', label: '备注', key: 'remarks', long: true },
      { kind: 'switch', label: '启停用', key: 'isStop', inverse: true, shown: () => !isAdd, locked: ({ isSelf }) => isSelf },
    ]),
  ]
}
