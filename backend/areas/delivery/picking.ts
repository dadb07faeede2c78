import type { Context } from 'hono'
import type { Amendment } from '../../bills/billType'
import type { ListQuery } from '../../kit/records'
import type { PaperSource } from '../../system/paper'
import type { Caller, Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Picked, Task } from './tasks'
import type { OwnerRefusal, PickingTask, Registration, TaskLine } from '@/api/picking'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { imageOf } from '../../bills/lineView'
import { billsOf } from '../../bills/store'
import { sumOf } from '../../kit/amounts'
import { now } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { among, equalTo, Records } from '../../kit/records'
import { goodsOf } from '../../master/goods'
import { employeesOf } from '../../master/staff'
import { requireRight, rightsOf } from '../../system/session'
import { setupOf } from '../../system/setup'
import { saleBill } from '../sale/sale'
import { load, unload } from './loading'
import { BEING_PICKED, goodsToPick, OWNED, PICKED, UNOWNED, updateTasks } from './tasks'

const NO_EMPLOYEE = 1
const HAS_OWNER = 2

const employeeOf = (tenant: Tenant, id?: string) => employeesOf(tenant).rows.find(employee => employee.id === id)
const isManager = ({ member }: Caller) => rightsOf(member).includes('picking:manage')
const isOwner = ({ tenant, member }: Caller, task: Task) => employeeOf(tenant, task.seizeOrdersBy)?.name === member.user.name

function cargoOf(tenant: Tenant, { line, whole, loose }: Picked) {
  const { unitList } = goodsOf(tenant).find(line.goodsId)
  return { wholeCargo: whole && `${whole}${unitList.at(-1)!.unitName}`, bulkCargo: loose && `${loose}${unitList[0].unitName}` }
}

function headerOf(tenant: Tenant, task: Task): PickingTask {
  const { saleIds, pickedIds, regInfo, ...header } = task
  const goods = goodsToPick(tenant, task)
  const sale = billsOf(tenant).find(saleIds[0])
  const owner = employeeOf(tenant, task.seizeOrdersBy)
  return {
    ...header,
    ...saleIds.length === 1 && { salingBillId: sale.id, salingBillNo: sale.billNo },
    billId: task.id,
    seizeOrdersName: owner?.name,
    iconPath: owner?.iconPath,
    warehouseId: sale.warehouseId,
    warehouseName: sale.warehouseName,
    isWarehousePicking: true,
    wholeCargo: sumOf(goods, ({ whole }) => whole),
    bulkCargo: sumOf(goods, ({ loose }) => loose),
  }
}

function linesOf(c: Context<Session>, task: Task): TaskLine[] {
  const { tenant } = c.var
  return goodsToPick(tenant, task).map((picked) => {
    const { id, name, barcode, goodsSpecs, goodsId } = picked.line
    return {
      id,
      goodsName: name,
      barcode,
      goodsSpecs,
      warehouseName: picked.sale.warehouseName,
      ...cargoOf(tenant, picked),
      imageList: [imageOf(c, goodsOf(tenant).find(goodsId))],
      isPickingFinish: task.pickedIds.includes(id),
    }
  })
}

function mentions(tenant: Tenant, task: Task, keywords: unknown): boolean {
  const { pickingTaskNo, salingBillNo, seizeOrdersName } = headerOf(tenant, task)
  const names = [...task.regInfo.map(({ pickingName }) => pickingName), ...goodsToPick(tenant, task).map(({ line }) => line.name)]
  return [pickingTaskNo, salingBillNo, seizeOrdersName, ...names].some(text => text?.includes(String(keywords)))
}

/** A task that the caller has in hand, in one of these states. */
function ownTask({ var: caller }: Context<Session>, id: string | undefined, ...states: number[]): Task {
  const task = updateTasks(caller.tenant).find(id)
  if (!isOwner(caller, task) && !isManager(caller))
    throw new Refusal(`【${task.pickingTaskNo}】不是您的任务`)
  if (!states.includes(task.pickingTaskStatus))
    throw new Refusal(`【${task.pickingTaskNo}】的状态已改变，请刷新`)
  return task
}

/** All tasks get their owners, or none does. Whoever asks again for a task that he has got is not refused. */
function changeOwners(caller: Caller, owners: { id: string, seizeOrdersBy?: string }[], forbidUpdate: boolean): void {
  const { tenant } = caller
  if (!forbidUpdate && !isManager(caller))
    throw new Refusal('您没有指定任务归属人的权限')
  const changes = owners.map(({ id, seizeOrdersBy }) => ({ task: updateTasks(tenant).find(id), owner: employeeOf(tenant, seizeOrdersBy) }))
  const refusals = changes.flatMap(({ task, owner }): OwnerRefusal[] => {
    const { id, pickingTaskNo, seizeOrdersName } = headerOf(tenant, task)
    if (forbidUpdate && !owner)
      return [{ id, pickingTaskNo, errorType: NO_EMPLOYEE }]
    const isTaken = task.pickingTaskStatus > OWNED || (forbidUpdate && task.seizeOrdersBy && task.seizeOrdersBy !== owner?.id)
    return isTaken ? [{ id, pickingTaskNo, seizeOrdersName, errorType: HAS_OWNER }] : []
  })
  if (refusals.length)
    throw new Refusal('任务已被认领或已开始拣货', '5001', refusals)
  for (const { task, owner } of changes)
    Object.assign(task, { seizeOrdersBy: owner?.id, pickingTaskStatus: owner ? OWNED : UNOWNED })
}

function register(tenant: Tenant, task: Task, regInfo: Registration[]): void {
  if (!regInfo.every(({ pickingBy }) => employeeOf(tenant, pickingBy)))
    throw new Refusal('请选择拣货人')
  if (sumOf(regInfo, ({ pickingRate }) => pickingRate) !== 100)
    throw new Refusal('拣货比例合计应为100%')
  Object.assign(task, { pickingTaskStatus: PICKED, finishTime: now(), regInfo: regInfo.map(entry => ({ ...entry, id: newId() })) })
  load(tenant, task)
}

export const picking = new Hono<Session>()
  .basePath('/bill/picking')
  .use(requireRight('picking:mine', 'picking:manage'))
  .post('/task/listPage', async (c) => {
    const { tenant } = c.var
    const { records, ...page } = new Records(updateTasks(tenant).rows, {
      filters: {
        pickingTaskStatus: equalTo('pickingTaskStatus'),
        seizeOrdersIds: equalTo('seizeOrdersBy'),
        keywords: (task, wanted) => mentions(tenant, task, wanted),
      },
    }).page(await bodyOf<ListQuery>(c))
    return answer(c, { ...page, records: records.map(task => headerOf(tenant, task)) })
  })
  .get('/task/detail/byid', (c) => {
    const task = updateTasks(c.var.tenant).find(c.req.query('id'))
    return answer(c, { ...headerOf(c.var.tenant, task), billDetail: linesOf(c, task) })
  })
  .post('/grad/task', async (c) => {
    const { tenant } = c.var
    const { keywords = '' } = (await bodyOf<ListQuery>(c)).data ?? {}
    const free = updateTasks(tenant).rows.filter(task => task.pickingTaskStatus === UNOWNED && mentions(tenant, task, keywords))
    return answer(c, free.slice(0, Number(setupOf(tenant).allocationTaskCount)).map(task => headerOf(tenant, task)))
  })
  .post('/modify/task', async c => answer(c, changeOwners(c.var, await bodyOf(c), c.req.query('forbidUpdate') === 'true')))
  .post('/start/picking', async (c) => {
    const tasks = (await bodyOf<string[]>(c)).map(id => ownTask(c, id, OWNED, BEING_PICKED))
    tasks.forEach(task => task.pickingTaskStatus = BEING_PICKED)
    return answer(c)
  })
  .post('/task/update/picking/finish', async (c) => {
    const { taskId, details } = await bodyOf<{ taskId: string, details: TaskLine[] }>(c)
    const task = ownTask(c, taskId, BEING_PICKED)
    const untouched = task.pickedIds.filter(id => details.every(line => line.id !== id))
    task.pickedIds = [...untouched, ...details.filter(({ isPickingFinish }) => isPickingFinish).map(({ id }) => id)]
    return answer(c)
  })
  .post('/reg', async (c) => {
    const { billId, regInfo } = await bodyOf<{ billId: string, regInfo: Registration[] }>(c)
    return answer(c, register(c.var.tenant, ownTask(c, billId, BEING_PICKED, PICKED), regInfo))
  })
  .get('/reg/query', c => answer(c, updateTasks(c.var.tenant).find(c.req.query('taskId')).regInfo))
  .post('/task/cancel', async (c) => {
    const tasks = (await bodyOf<{ billId: string }[]>(c)).map(({ billId }) => ownTask(c, billId, PICKED))
    for (const task of tasks) {
      Object.assign(task, { pickingTaskStatus: OWNED, finishTime: undefined, pickedIds: [], regInfo: [] })
      task.saleIds.forEach(id => unload(c.var.tenant, id))
    }
    return answer(c)
  })

export const faceSheet: PaperSource = ({ tenant }, { ids }) => [ids].flat().map((id) => {
  const task = updateTasks(tenant).find(id)
  const goods = goodsToPick(tenant, task)
  return {
    title: '拣货面单',
    facts: [['拣货任务', task.pickingTaskNo], ['客户', goods[0]?.sale.customerName ?? '']],
    rows: [['商品', '整货', '散货'], ...goods.map(picked => [picked.line.name ?? '', ...Object.values(cargoOf(tenant, picked))])],
  }
})

/** The filter `pickingStates` finds a sale by the states of its tasks, and a sale without tasks by its own state. */
export const pickedSales: Amendment = {
  cats: [CATS.SALE.id],
  filters(tenant) {
    const byState = saleBill.filters!(tenant).pickingStates
    let tasks: Task[] | undefined
    return {
      pickingStates(bill, wanted, data) {
        tasks ??= updateTasks(tenant).rows
        const own = tasks.filter(({ saleIds }) => saleIds.includes(bill.id))
        return own.length ? own.some(({ pickingTaskStatus }) => among(wanted, pickingTaskStatus)) : byState(bill, wanted, data)
      },
    }
  },
}
