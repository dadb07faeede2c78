import type { Num } from './billModel'
import type { ApiResponse, Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** How much to pick, in whole packing units and in loose ones. The server's number or text is shown as it is. */
interface Cargo {
  wholeCargo?: Num
  bulkCargo?: Num
}

export interface TaskLine extends Cargo {
  id: string
  goodsName?: string
  barcode?: string
  goodsSpecs?: string
  warehouseName?: string
  imageList?: { thUrl?: string }[]
  isPickingFinish?: boolean
}

interface TaskOwner {
  seizeOrdersBy?: string
  seizeOrdersName?: string
}

export interface PickingTask extends Cargo, TaskOwner {
  id: string
  /** The id to send when the pickers of this task are read or saved. */
  billId: string
  pickingTaskNo: string
  salingBillId?: string
  salingBillNo?: string
  createTime?: string
  finishTime?: string
  /** JSON text with the picture of the employee who has taken the task. */
  iconPath?: string
  warehouseId?: string
  warehouseName?: string
  isWarehousePicking?: boolean
  /** 1 without owner, 2 waiting, 3 being picked, 4 picked. */
  pickingTaskStatus: number
  pickingTaskType: number
  pickingMethod?: number
  billDetail?: TaskLine[]
}

/** An employee who has picked a task, and his share of it. */
export interface Registration extends Pick<PickingTask, 'warehouseId' | 'warehouseName' | 'salingBillId' | 'salingBillNo' | 'pickingTaskType'> {
  id?: string
  pickingTaskId: string
  pickingBy?: string
  pickingName?: string
  /** His share in whole percent. The shares of a task add up to 100. */
  pickingRate?: Num
}

export interface OwnerRefusal {
  id: string
  pickingTaskNo?: string
  /** Who holds the task already. */
  seizeOrdersName?: string
  /** 1: the operator is no employee. */
  errorType?: number
}

export type OwnerAnswer = ApiResponse<OwnerRefusal[] | null>

export interface TaskFilter {
  keywords: string
  pickingTaskStatus: number[]
  seizeOrdersIds?: (string | undefined)[]
}

function post<Answer = unknown>(path: string, data: object) {
  return request<Answer>({ url: `bill/picking/${path}`, method: 'POST', data })
}

export function getTaskList(query: PageQuery<TaskFilter>) {
  return post<Page<PickingTask> | null>('task/listPage', query)
}

export function getTaskDetail(data: { id: string }) {
  return request<PickingTask | null>({ url: 'bill/picking/task/detail/byid', data })
}

export function statrPick(taskIds: string[]) {
  return post('start/picking', taskIds)
}

export function cancelReg(body: object) {
  return post('reg/cancel', body)
}

/** `billId` is the id of the task. */
export function cancelTask(tasks: { billId: string }[]) {
  return post('task/cancel', tasks)
}

/** Resolves with the whole answer, a refusal included. With `forbidUpdate` no task is taken from its owner. */
export function modifyTask(owners: (TaskOwner & { id: string })[], { forbidUpdate = false } = {}) {
  return request<OwnerAnswer>({
    url: `bill/picking/modify/task?forbidUpdate=${forbidUpdate}`,
    method: 'POST',
    data: owners,
    resolvesRefusal: true,
    isTransformResponse: true,
  })
}

export function pickingReg(body: { billId: string, regInfo: Registration[] }) {
  return post('reg', body)
}

/** Tasks that the server proposes to the user. */
export function gradTask(query: { data: { keywords: string } }) {
  return post<PickingTask[] | null>('grad/task', query)
}

export function updatePickGoodsStatus(body: { taskId: string, details: { id: string, isPickingFinish: boolean }[] }) {
  return post('task/update/picking/finish', body)
}

export function queryReg(billId: string, taskId: string) {
  return request<Registration[] | null>({ url: 'bill/picking/reg/query', data: { billId, taskId } })
}
