import type { Tenant } from '../../../system/tenants'
import type { PlannedDay, ReportedPosition, Visit } from '../model'
import type { PhotoGroup } from '@/api/visit'
import dayjs from 'dayjs'
import { idOf, sampleNumber, sampleOf } from '../../../kit/make'
import { customersOf } from '../../../master/customers'
import { employeeNamed } from '../../../master/staff'
import { day, TIME } from '../times'
import { samplePlans } from './plans'

const picture = (name: string) => idOf('picture', name)

const PHOTOS: Omit<PhotoGroup, 'recordId' | 'customerId'>[][] = [
  [],
  [{ matCode: 741100, attachments: picture('shelf'), remarks: '' }],
  [
    { matCode: 741100, attachments: ['shelf', 'bottle', 'bag'].map(picture).join(), remarks: '端架已补满' },
    { matCode: 741110, attachments: '', remarks: '竞品在做买二送一，堆头摆在收银台旁边，老板说下个月还要加一个冰柜，希望我们也能给一些陈列费用' },
    { matCode: 741999, attachments: '', remarks: '' },
  ],
]

/** Visits to the last three customers of a planned day; the second of them was skipped. */
function visitsOf(tenant: Tenant, { employeeId, date, customerIds }: PlannedDay): Visit[] {
  const morning = date === day() ? dayjs(date) : dayjs(date).hour(9)
  return customerIds.slice(-3).map((customerId, index) => {
    const id = idOf('visit', employeeId, date, customerId)
    const start = morning.add(index * 20, 'minute')
    const { latitude, longitude } = customersOf(tenant).find(customerId)
    const visit = { id, employeeId, customerId, startTime: start.format(TIME), isPlan: sampleNumber(0, 5, 'planned', id) > 0 || date === day() }
    if (index === 1)
      return { ...visit, endTime: visit.startTime, skipReason: sampleOf(['店铺关门', '老板不在'], 'reason', id), photos: [] }
    return {
      ...visit,
      endTime: start.add(sampleNumber(40, 1100, 'stay', id), 'second').format(TIME),
      place: latitude && longitude ? { latitude, longitude } : undefined,
      photos: sampleOf(PHOTOS, 'photos', id).map(group => ({ ...group, recordId: id, customerId })),
    }
  })
}

export function sampleVisits(tenant: Tenant): Visit[] {
  return samplePlans(tenant).filter(({ date }) => date <= day()).flatMap(planned => visitsOf(tenant, planned))
}

/** A wide bend through the town, with a position every two minutes. */
function track(employeeId: string, date: string, length: number): ReportedPosition[] {
  return Array.from({ length }, (_, index) => ({
    id: idOf('position', employeeId, date, index),
    employeeId,
    date,
    latitude: (28.19 + 0.03 * Math.sin(index / 60) + 0.002 * Math.sin(index / 7)).toFixed(7),
    longitude: (112.98 + 0.035 * Math.cos(index / 60)).toFixed(7),
    time: dayjs(date).hour(8).add(index * 2, 'minute').format('HH:mm:ss'),
    address: `湖南省长沙市${sampleOf(['解放', '劳动', '人民', '韶山'], 'road', index)}路${index + 1}号${index % 10 ? '' : ',停留10分钟'}`,
  }))
}

export function samplePositions(tenant: Tenant): ReportedPosition[] {
  const [busy, idle] = [employeeNamed(tenant, '李晓明').id, employeeNamed(tenant, '周强').id]
  return [...track(busy, day(-1), 300), ...track(busy, day(), 40), ...track(idle, day(-1), 1)]
}
