import type { Tenant } from '../system/tenants'
import type { EmployeeName } from './staff'
import type { Car } from '@/api/car'
import type { DeliveryRoute } from '@/api/delivery'
import { belongingTo, idOf, sampleNumber, sampleOf } from '../kit/make'
import { containedIn, equalTo, Records } from '../kit/records'
import { employeeNamed } from './staff'

const drivers: EmployeeName[] = ['沈磊', '杨帆', '朱军']
const CARS = 22

export const carsOf = belongingTo((tenant: Tenant) => new Records(
  Array.from({ length: CARS }, (_, index): Car => {
    const driver = employeeNamed(tenant, drivers[index % drivers.length])
    return {
      id: idOf('car', tenant.name, index),
      licensePlate: `湘A${sampleOf(['B', 'D', 'K', 'Q'], 'car', index)}${sampleNumber(1000, 9999, 'plate', index)}`,
      carType: sampleOf(['面包车', '厢式货车', '冷藏车'], 'car type', index),
      isStop: index === CARS - 1,
      state: index % 5 === 0 ? 1 : 0,
      driverId: driver.id,
      driverName: driver.name,
    }
  }),
  { filters: { keywords: containedIn('licensePlate', 'driverName'), status: equalTo('isStop'), state: equalTo('state') } },
))

const districts = ['芙蓉', '雨花', '岳麓', '天心', '开福', '望城', '星沙']

interface Route extends DeliveryRoute {
  id: string
  isStop: boolean
}

export const routesOf = belongingTo((tenant: Tenant) => new Records(
  districts.flatMap(district => ['早班线', '午班线', '周末线'].map((turn): Route => {
    const id = idOf('route', tenant.name, district, turn)
    return { id, deliveryId: id, name: `${district}${turn}`, isStop: district === '望城' && turn === '周末线' }
  })),
  { filters: { keywords: containedIn('name'), status: equalTo('isStop') } },
))
