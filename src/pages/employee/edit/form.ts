import type { useOptions } from '../useOptions'
import type { Employee } from '@/api/employee'
import type { Block, Field } from '@/composables/records/fields'
import { isNil, omitBy, pick } from 'es-toolkit'
import { atMost, block } from '@/composables/records/fields'
import { SEXES } from '../constants'

export type EmployeeForm = Partial<Employee> & Pick<Employee, 'id' | 'isStop'>

export const blankEmployee = (): EmployeeForm => ({ id: '', isStop: false, postIds: [], postList: [] })

export function formOf(employee: Employee): EmployeeForm {
  const postList = employee.postList ?? []
  return { ...employee, isStop: Boolean(employee.isStop), postList, postIds: postList.map(({ id }) => id) }
}

const apiPickField = [
  'address',
  'attachments',
  'birthday',
  'code',
  'defaultWarehouseId',
  'defaultWarehouseName',
  'departmentId',
  'iconPath',
  'id',
  'idNumber',
  'name',
  'phone',
  'postIds',
  'remarks',
  'sex',
  'vehicleSalesDefaultWarehouseId',
  'vehicleSalesDefaultWarehouseName',
] as const

const CHOSEN = ['sex', 'defaultWarehouseId', 'defaultWarehouseName', 'vehicleSalesDefaultWarehouseId', 'vehicleSalesDefaultWarehouseName']

/** A choice that was cleared is left out; a text that was emptied is sent. */
export function bodyOf(form: EmployeeForm): Partial<Employee> {
  const fields = pick({ ...form, defaultWarehouseName: form.warehouseName }, apiPickField)
  return omitBy(fields, (value, key) => isNil(value) || (value === '' && CHOSEN.includes(key)))
}

export function blocksOf(employee: EmployeeForm, { options, load: renew }: ReturnType<typeof useOptions>, isAdd: boolean): Block[] {
  const warehouse = { kind: 'choice', clearable: true, from: { options: () => options.warehouses, isSearched: true, renew } } as const
  const groups: Field<EmployeeForm>[][] = [
    [
      { kind: 'text', label: '员工名称', key: 'name', long: true, required: '请输入员工名称', check: atMost(30, '员工名称') },
      { kind: 'text', label: '员工编号', key: 'code', required: '请输入员工编号' },
      {
        kind: 'choice',
        label: '所属部门',
        key: 'departmentId',
        nameKey: 'departmentName',
        clearable: true,
        required: '请选择所属部门',
        from: { tree: 'department', placeholder: '部门名称' },
      },
      { kind: 'choice', label: '员工岗位', key: 'postIds', nameKey: 'postList', multiple: true, clearable: true, from: { options: () => options.posts, renew } },
    ],
    [
      { kind: 'text', label: '手机号码', key: 'phone' },
      { kind: 'text', label: '身份证号码', key: 'idNumber' },
      { kind: 'choice', label: '性别', key: 'sex', clearable: true, from: { options: () => SEXES } },
      { kind: 'date', label: '出生日期', key: 'birthday', start: '1990-01-01' },
    ],
    [
      { ...warehouse, label: '默认仓库', key: 'defaultWarehouseId', nameKey: 'warehouseName' },
      { ...warehouse, label: '车销默认仓库', key: 'vehicleSalesDefaultWarehouseId', nameKey: 'vehicleSalesDefaultWarehouseName' },
      { kind: 'text', label: '地址', key: 'address', long: true },
      { kind: 'text', label: '备注', key: 'remarks', long: true },
    ],
    [{ kind: 'picture', label: '照片', key: 'iconPath' }, { kind: 'attachments', label: '附件', key: 'attachments' }],
    [{ kind: 'switch', label: '启停用', key: 'isStop', inverse: true, locked: () => isAdd }],
  ]
  return groups.map(fields => block(employee, fields))
}
