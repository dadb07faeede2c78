import type { StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { Line } from '@/api/bill'
import type { PickingTask, Registration } from '@/api/picking'
import { remove } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { APPROVED, EFFECTIVE } from '../../bills/states'
import { billsOf } from '../../bills/store'
import { rounded } from '../../kit/amounts'
import { belongingTo, idOf } from '../../kit/make'
import { Records } from '../../kit/records'
import { goodsOf } from '../../master/goods'
import { setupOf } from '../../system/setup'

export const UNOWNED = 1
export const OWNED = 2
export const BEING_PICKED = 3
export const PICKED = 4

const ONE_BILL = 1
const LOOSE_OF_ONE_BILL = 3
const ALL_WHOLE = 4
const ALL_LOOSE = 5

/** A picking task as it is stored: its lines are those of its bills. */
export interface Task extends Pick<PickingTask, 'id' | 'pickingTaskNo' | 'pickingTaskStatus' | 'pickingTaskType' | 'pickingMethod' | 'seizeOrdersBy' | 'createTime' | 'finishTime'> {
  saleIds: string[]
  pickedIds: string[]
  regInfo: Registration[]
}

export const storedTasks = belongingTo<Tenant, Records<Task>>(() => new Records<Task>([]))

/** `sales` are one bill, or several that are picked together. */
export function taskFor(tenant: Tenant, sales: StoredBill[], pickingTaskType = ONE_BILL): Task {
  const [{ id, billNo = '', createTime }] = sales
  return {
    id: idOf('picking task', id, pickingTaskType),
    pickingTaskNo: `${billNo.replace(/^XS/, 'JH')}${pickingTaskType === ONE_BILL ? '' : `-${pickingTaskType}`}`,
    pickingTaskStatus: UNOWNED,
    pickingTaskType,
    pickingMethod: Number(setupOf(tenant).salePickingMethod),
    createTime,
    saleIds: sales.map(({ id }) => id),
    pickedIds: [],
    regInfo: [],
  }
}

/** Every approved sale that is on no delivery yet waits to be picked. When its approval is undone, its task is removed. */
export function updateTasks(tenant: Tenant): Records<Task> {
  const tasks = storedTasks(tenant)
  const sales = billsOf(tenant).rows.filter(({ billCatId, billState }) => billCatId === CATS.SALE.id && [APPROVED, EFFECTIVE].includes(billState))
  const saleIds = new Set(sales.map(({ id }) => id))
  remove(tasks.rows, task => !task.saleIds.every(id => saleIds.has(id)))
  const tasked = new Set(tasks.rows.flatMap(task => task.saleIds))
  if (setupOf(tenant).isGenPickingTask) {
    for (const sale of sales.filter(({ id, billState, deliveryBillId }) => billState === APPROVED && !deliveryBillId && !tasked.has(id)))
      tasks.save(taskFor(tenant, [sale]))
  }
  return tasks
}

export interface Picked {
  line: Line
  sale: StoredBill
  /** In the biggest unit, and in the smallest. */
  whole: number
  loose: number
}

/** What there is to fetch for a task. */
export function goodsToPick(tenant: Tenant, { saleIds, pickingTaskType: type }: Task): Picked[] {
  return saleIds.map(id => billsOf(tenant).find(id)).flatMap(sale => sale.billDetail.flatMap((line) => {
    const quantity = Math.max(0, Number(line.quantity))
    const perCase = goodsOf(tenant).find(line.goodsId).unitList.at(-1)!.convertRelation
    const cases = Math.floor(quantity / perCase)
    const whole = type === LOOSE_OF_ONE_BILL || type === ALL_LOOSE ? 0 : cases
    const loose = type === ALL_WHOLE ? 0 : rounded(quantity - cases * perCase, 3)
    return whole || loose ? { line, sale, whole, loose } : []
  }))
}
