import type { OperatorForm } from './form'
import type { Choosable } from '@/composables/selector/params'
import { shallowRef } from 'vue'
import { create, save, setMangerRelationEmployee, stop } from '@/api/operator'
import { isAsSent } from '@/common/utils/content'
import { redirectTo } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { askUser } from '@/common/utils/plugin'
import { namesIn } from '@/composables/records/names'
import { present } from '@/composables/records/present'
import { sentApart } from '@/composables/records/sentApart'
import { useRecordForm } from '@/composables/records/useRecordForm'
import { useLeavePage } from '@/composables/useLeavePage'
import { storedAs } from '@/composables/write'
import { INFO_URL, isAdministrator, OPERATOR_SAVED, OPERATOR_UPDATED } from '../constants'
import { employeeNameOf, getRoleOptions } from '../operatorFormOptions'
import { findOperator, operFormModelStorage, readOperator, saveConfirm } from '../operatorFormStorage'
import { blankOperator, blocksOf, bodyOf, recordOf, rolesNamed, savedPart } from './form'

const RELINKED = '恭喜您，管理员关联员工保存成功！再次进入系统时方可生效！'

export function useOperatorForm() {
  const close = useLeavePage()
  /** Nothing until they have been read. */
  const roles = shallowRef<Choosable[]>()
  const stopping = sentApart(false)

  /** The form opens without them; the request layer has shown the failure. */
  async function tryRoles() {
    roles.value ??= await getRoleOptions().catch((failure) => {
      console.warn('roles', failure)
      return undefined
    })
  }

  /** Reads the list of roles, and takes the ids of the operator's own from it: until then only their names are known. */
  async function renewRoles(operator: OperatorForm) {
    roles.value = await getRoleOptions()
    operator.roleList = rolesNamed(operator.roleList.map(({ name }) => name), roles.value)
    return roles.value
  }

  async function load(): Promise<OperatorForm> {
    const stored = await readOperator()
    const [employeeName] = await Promise.all([employeeNameOf(stored), tryRoles()])
    const names = namesIn(stored.roleName)
    const isStop = Boolean(stored.isStop)
    stopping.know(isStop)
    return {
      ...blankOperator(),
      ...stored,
      employeeName,
      isStop,
      isNeedSmsCode: false,
      roleList: roles.value ? rolesNamed(names, roles.value) : names.map(name => ({ id: name, name })),
    }
  }

  async function saveOperator(operator: OperatorForm) {
    if (isAdministrator(operator))
      return setMangerRelationEmployee({ employeeId: operator.employeeId ?? '' })

    if (!roles.value && operator.roleList.length)
      await renewRoles(operator)
    const body = bodyOf(operator)
    await save(body)
    await stopping.save(Boolean(operator.isStop), {
      read: () => readOperator().then(stored => Boolean(stored.isStop)),
      send: isStop => stop({ id: body.id, isStop }),
    })
  }

  return useRecordForm<OperatorForm>({
    title: isAdd => isAdd ? '新增操作员' : '修改操作员',
    blank: blankOperator,
    idOf: ({ type }) => type,
    async create() {
      const [{ id }] = await Promise.all([create().then(present), tryRoles()])
      return { id }
    },
    load,
    tabs: (operator, isAdd) => [{ blocks: blocksOf(operator, { options: () => roles.value ?? [], renew: () => renewRoles(operator) }, isAdd) }],
    confirms: ({ isNeedSmsCode }, isAdd) => !isAdd || isNeedSmsCode || saveConfirm('save'),
    save: saveOperator,
    // An SMS code is valid only once: a new operator can't just be sent again.
    landed: (operator, isAdd) => isAdd ? storedAs(() => findOperator(operator.id, operator.phone), stored => isAsSent(savedPart(stored), savedPart(recordOf(operator)))) : undefined,
    tells: [OPERATOR_SAVED],
    async saved({ model, address, cheer, leaveSoon }) {
      operFormModelStorage('set', recordOf(model))
      if (address.type)
        announce(OPERATOR_UPDATED)
      if (isAdministrator(model)) {
        await askUser({ title: '系统提示', content: RELINKED, showCancel: false, maskClick: false })
        return close()
      }
      cheer()
      leaveSoon(address.type ? close : () => redirectTo(INFO_URL))
    },
  })
}
