import type { TenantName } from '../../system/tenants'
import type { Area } from '../area'
import { dictionary } from '../../system/dictionaries'
import { deliveryBill, heldBills } from './deliveryBill'
import { fleet } from './fleet'
import { loadedSales } from './loading'
import { faceSheet, pickedSales, picking } from './picking'
import { returnList, returnListPaper } from './returnList'
import { salesToPick } from './samples/tasks'
import { sampleTrips } from './samples/trips'
import { singlePayment } from './singlePayment'
import { statistics } from './statistics'
import { storedTasks } from './tasks'

const DELIVERING: TenantName = '东桥食品批发'

export const delivery: Area = {
  billTypes: [deliveryBill],
  amendments: [heldBills, pickedSales, loadedSales],
  * samples(tenant) {
    if (tenant.name !== DELIVERING)
      return
    yield* sampleTrips(tenant)
    yield* salesToPick(tenant)
  },
  filledBySamples: storedTasks,
  routes: [fleet, statistics, singlePayment, picking],
  reports: { 'report.busi.sale.delivery.return.detail': returnList },
  papers: { '/report/print/list/all': returnListPaper, '/bill/picking/task/face/sheet/print/data': faceSheet },
  dictionaries: [dictionary('query_date_type_45', [[15, '创建日期'], [110, '出车日期']])],
  setup: { [DELIVERING]: { isOpenDeliverySinglePayment: true } },
  users: [{
    phone: '13800000024',
    password: '123456',
    name: '沈磊',
    about: '司机，可对单缴款、改单，当场开销售单和退货单',
    places: [{ tenant: DELIVERING, role: 'driver' }],
  }, {
    phone: '13800000026',
    password: '123456',
    name: '杨帆',
    about: '司机，可对单缴款和改单，不能审核',
    places: [{ tenant: DELIVERING, role: 'driver', roleName: '送货员' }],
  }],
}
