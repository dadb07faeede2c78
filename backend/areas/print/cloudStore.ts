import type { Tenant } from '../../system/tenants'
import type { CloudPrinter, CloudPrintRecord } from '@/api/print'
import { isWithin } from '../../kit/dates'
import { belongingTo } from '../../kit/make'
import { containedIn, equalTo, Records } from '../../kit/records'

export const [WAITING, PRINTED, FAILED, CANCELLED] = [0, 1, 2, 3]

export interface Printer extends CloudPrinter {
  /** Why all its tasks fail. */
  fault?: string
}

export interface Task extends Omit<CloudPrintRecord, 'printStatusName'> {
  billCatId: string
  printerId: string
  printFileUrl: string
  printTimes: number
  /** How often the app has refreshed the task while it waits, which decides when it is done. */
  refreshes: number
}

/** Says why a printer can't be saved, if so. Any six digits pass as its check code. */
function objection({ code, checkCode, name }: Printer, others: Printer[]): string | undefined {
  if (!code || !name)
    return '打印机编码和名称不能为空'
  if (!/^\d{6}$/.test(checkCode))
    return '校验码错误，请输入打印机底部的6位数字'
  return others.some(other => other.code === code) ? '该打印机已绑定，请勿重复添加' : undefined
}

/** A tenant's printers and tasks, which begin with the given samples. */
export function cloudStore(samples: (tenant: Tenant) => { printers: Printer[], tasks: Task[] }) {
  return belongingTo((tenant: Tenant) => {
    const { printers, tasks } = samples(tenant)
    return {
      printers: new Records(printers, { filters: { keywords: containedIn('code', 'name') }, objection }),
      tasks: new Records(tasks, {
        filters: {
          keywords: containedIn('billNo'),
          billCatIds: equalTo('billCatId'),
          printStatus: equalTo('printStatus'),
          dateRangeKind: ({ printTime }, _, data) => isWithin(printTime, data),
        },
      }),
    }
  })
}

export type CloudStore = ReturnType<typeof cloudStore>
