import type { Stored } from '../../../bills/billType'
import type { EmployeeName } from '../../../master/staff'
import type { Tenant } from '../../../system/tenants'
import type { SoldGoods } from '../../sale/samples/sampleSale'
import { APPROVED } from '../../../bills/states'
import { idOf, sampleNumber } from '../../../kit/make'
import { employeeNamed } from '../../../master/staff'
import { sampleSale } from '../../sale/samples/sampleSale'
import { BEING_PICKED, OWNED, PICKED, storedTasks, taskFor, UNOWNED } from '../tasks'

/** Where the numbers of these sales begin, behind those of the other samples. */
const FIRST = 600

const FEW: SoldGoods[] = [['春芽乌龙茶', 34], ['老灶酱油', 12], ['银丝挂面', 5]]
const NAMES = ['春芽乌龙茶', '麓下啤酒', '咔滋虾条', '盐滩食用盐', '柔柔抽纸', '松子坡原味瓜子', '云朵卷纸', '麦田苏打饼干']
const MANY = Array.from({ length: 200 }, (_, index): SoldGoods => [NAMES[index % NAMES.length], sampleNumber(1, 20, 'picked', index)])

interface TaskSample {
  about: string
  type: number
  state: number
  owner?: EmployeeName
  goods?: SoldGoods[]
  /** How many bills are picked together. */
  bills?: number
  pickers?: [EmployeeName, rate: number][]
}

const TASKS: TaskSample[] = [
  { about: '没有登记拣货人', type: 1, state: PICKED, owner: '赵小兵' },
  { about: '两人拣完，可打面单', type: 3, state: PICKED, owner: '赵小兵', pickers: [['赵小兵', 60], ['蒋芳', 40]] },
  { about: '两百行', type: 1, state: BEING_PICKED, owner: '赵小兵', goods: MANY },
  { about: '整散合拣', type: 2, state: OWNED, owner: '王建国', bills: 2 },
  { about: '整货汇总', type: 4, state: OWNED, owner: '卫东', bills: 2 },
  { about: '散货汇总', type: 5, state: UNOWNED, bills: 2 },
  { about: '待扫码认领', type: 1, state: UNOWNED },
]

/** Sales that wait in the warehouse, each with its task. */
export function* salesToPick(tenant: Tenant): Generator<Stored> {
  for (const [index, { about, type, state, owner, goods = FEW, bills = 1, pickers = [] }] of TASKS.entries()) {
    const sales = Array.from({ length: bills }, (_, place) =>
      sampleSale(tenant, { customer: '洪山桥食堂', remarks: `拣货：${about}${place ? '（续）' : ''}`, state: APPROVED, daysAgo: 33, goods }, FIRST + index * 2 + place))
    yield* sales
    const task = taskFor(tenant, sales, type)
    storedTasks(tenant).save({
      ...task,
      pickingTaskStatus: state,
      seizeOrdersBy: owner && employeeNamed(tenant, owner).id,
      ...state === PICKED && { finishTime: task.createTime, pickedIds: sales.flatMap(({ billDetail }) => billDetail.map(({ id }) => id)) },
      regInfo: pickers.map(([pickingName, pickingRate]) => ({
        id: idOf('picker', task.id, pickingName),
        pickingTaskId: task.id,
        pickingTaskType: type,
        pickingBy: employeeNamed(tenant, pickingName).id,
        pickingName,
        pickingRate,
      })),
    })
  }
}
