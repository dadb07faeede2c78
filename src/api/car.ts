import type { RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export interface Car {
  id: string
  licensePlate: string
  carType?: string
  isStop: boolean
  /** 0 free, 1 on the road. */
  state: number
  driverId?: string
  driverName?: string
}

export interface CarFilter extends RecordFilter {
  state?: number | null
}

export function getCarList(query: PageQuery<CarFilter>) {
  return request<Page<Car>>({ url: 'car/listPage', method: 'POST', data: query })
}
