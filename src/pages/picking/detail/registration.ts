import type { Num } from '@/api/bill'
import type { PickingTask, Registration } from '@/api/picking'
import { pick } from 'es-toolkit'
import { figure } from '@/bills/lines/calculation'
import { sumOf } from '@/bills/lines/sum'
import { calc } from '@/common/utils/calc'

const OF_THE_TASK = ['warehouseId', 'warehouseName', 'salingBillId', 'salingBillNo', 'pickingTaskType'] as const

export function furtherPicker(task: PickingTask): Registration {
  return { pickingTaskId: task.id, ...pick(task, OF_THE_TASK) }
}

/** The first entry of the form: the task's owner has picked everything, until the user changes that. */
export function firstPicker(task: PickingTask): Registration {
  return { ...furtherPicker(task), pickingBy: task.seizeOrdersBy, pickingName: task.seizeOrdersName, pickingRate: 100 }
}

export const wholePercent = (typed?: Num) => calc(figure(typed)).toFixedNum(0)

/** Why these pickers can't be registered; empty when they can. */
export function objectionTo(pickers: Pick<Registration, 'pickingBy' | 'pickingRate'>[]): string {
  for (const [index, { pickingBy, pickingRate }] of pickers.entries()) {
    if (!pickingBy)
      return `第${index + 1}个拣货人为空`
    if (figure(pickingRate) <= 0)
      return `第${index + 1}个拣货比例为空`
  }
  return sumOf(pickers.map(({ pickingRate }) => pickingRate)) === 100 ? '' : '拣货比例合计应为100%'
}
