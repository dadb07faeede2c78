import type { CustomerName } from '../../../master/customers'
import type { Tenant } from '../../../system/tenants'
import type { StoredRevisit } from '../model'
import { idOf } from '../../../kit/make'
import { customerNamed } from '../../../master/customers'
import { day } from '../times'

/** Customer, theme, first day of the week in which it is due, and what differs. */
type Sample = [CustomerName, string, number, Partial<StoredRevisit>?]

const DISPLAY = '夏季饮品堆头陈列'
const SIGNBOARD = '门头招牌及店内灯箱焕新活动（第二期，含冰柜贴画）'

const done = {
  visitDate: day(-9),
  photos: [{ photoType: '堆头照', photoIds: ['shelf', 'carton'].map(name => idOf('picture', name)).join() }],
  remarkList: ['堆头符合要求', '门头照下次补拍'],
}

const SAMPLES: Sample[] = [
  ['好邻居便利店', DISPLAY, -2],
  ['阳光超市', SIGNBOARD, -1, { photoTypeList: [], hasModel: false }],
  // Its week ended two days ago, so it is still due.
  ['高桥烟酒行', DISPLAY, -8, { photoTypeList: ['堆头照'] }],
  ['好邻居便利店', DISPLAY, -12, done],
  ['好邻居便利店', SIGNBOARD, -25],
  ...Array.from({ length: 12 }, (_, week): Sample => [week % 2 ? '阳光超市' : '好邻居便利店', DISPLAY, 7 * (week + 1)]),
]

export function sampleRevisits(tenant: Tenant): StoredRevisit[] {
  return SAMPLES.map(([customerName, title, begin, own], index) => {
    const id = idOf('revisit', tenant.name, index)
    return {
      id,
      visitRequireId: id,
      visitId: idOf('revisit record', id),
      title,
      activityBillNo: title === DISPLAY ? 'HD-0001' : 'HD-0002',
      signBillNo: `XY-${String(index + 1).padStart(4, '0')}`,
      customerId: customerNamed(tenant, customerName).id,
      customerName,
      brandName: '湘江饮品',
      visitBeginDate: day(begin),
      visitEndDate: day(begin + 6),
      photoTypeList: ['堆头照', '门头照'],
      hasModel: true,
      photos: [],
      remarkList: [],
      ...own,
    }
  })
}
