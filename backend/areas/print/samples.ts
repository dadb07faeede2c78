import type { Tenant } from '../../system/tenants'
import type { Printer, Task } from './cloudStore'
import dayjs from 'dayjs'
import { idOf, sampleNumber } from '../../kit/make'
import { CANCELLED, FAILED, PRINTED, WAITING } from './cloudStore'
import { PRINT_CATEGORIES } from './templates'

const OUT_OF_PAPER = '打印机缺纸，请装纸后重新打印'

const NAMED: Partial<Printer>[] = [
  { name: '办公室打印机', remarks: '前台，A4纸' },
  { name: '仓库针式打印机' },
  { name: '财务室打印机（已停用）', isEnable: 0 },
  { name: '二号库打印机（缺纸）', fault: OUT_OF_PAPER },
  { name: '城东批发市场三期B区二楼配送调度中心的备用打印机' },
]

const BRANCHES = Array.from({ length: 28 }, (_, index) => ({ name: `${index + 1}号门店打印机` }))

const KINDS = [['5', 'XS'], ['5', 'XS'], ['18', 'CG'], ['6', 'XT'], ['16', 'DB']]
const STATES = [WAITING, PRINTED, FAILED, CANCELLED, PRINTED, PRINTED, PRINTED]
/** Tasks up to this index are from today. After that, each is a day older than the one before. */
const TODAY = 24

function task(tenant: Tenant, printerId: string, index: number): Task {
  const now = dayjs()
  const day = now.startOf('day').subtract(Math.max(index - TODAY, 0), 'day')
  const time = day.add(now.diff(now.startOf('day')) / (1 + index / 10))
  const [billCatId, prefix] = KINDS[index % KINDS.length]
  const numbers = (index === 1 ? [1, 2] : [index + 2]).map(serial => `${prefix}${time.format('YYYYMMDD')}${String(serial).padStart(4, '0')}`)
  const printStatus = STATES[index % STATES.length]
  const isFromComputer = index % 3 === 1
  return {
    id: idOf('print task', tenant.name, index),
    taskId: String(sampleNumber(100_000_000, 999_999_999, 'print task', tenant.name, index)),
    printStatus,
    printResult: printStatus === FAILED ? OUT_OF_PAPER : '',
    printTime: time.format('YYYY-MM-DD HH:mm:ss'),
    clientType: isFromComputer ? 10 : 30,
    clientTypeName: isFromComputer ? '电脑端' : '手机端',
    billCatId,
    billCatName: PRINT_CATEGORIES.get(billCatId)!,
    billNo: numbers.join(','),
    printerId,
    printFileUrl: '',
    printTimes: 1,
    refreshes: 0,
  }
}

export function cloudSamples(tenant: Tenant) {
  const printers = [...NAMED, ...BRANCHES].map((sample, index): Printer => ({
    id: idOf('cloud printer', tenant.name, index),
    code: `CP${2400001 + index}`,
    checkCode: String(sampleNumber(100_000, 999_999, 'check code', index)),
    name: '',
    vendor: '示例云打印',
    isEnable: 1,
    remarks: '',
    ...sample,
  }))
  return { printers, tasks: Array.from({ length: 45 }, (_, index) => task(tenant, printers[0].id, index)) }
}
