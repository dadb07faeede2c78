import type { Area } from '../area'
import { goodsOf } from '../../master/goods'
import { dictionary } from '../../system/dictionaries'
import { beep } from './beep'
import { count } from './count'
import { profitLoss } from './profitLoss'
import { stockReports } from './reports'
import { barcodes, countedFlavours, counting } from './routes'
import { stockSamples, WIDE_TENANT } from './samples'
import { transfer } from './transfer'

export const stock: Area = {
  billTypes: [transfer, count, profitLoss],
  routes: [counting, countedFlavours, barcodes],
  openRoutes: [beep],
  reports: stockReports,
  dictionaries: [
    dictionary('is_all', [['false', '局部盘点'], ['true', '整仓盘点']]),
    dictionary('compare_type', [[0, '盘点日期账面库存'], [1, '当前账面库存'], [2, '可用库存', 'disabled']]),
    dictionary('dispatch_state', [[10, '待发货'], [20, '已发待收'], [30, '已收货']]),
    dictionary('allocate_type', [[0, '同价调拨'], [1, '变价调拨']]),
    dictionary('data_source_type', [[20, 'PC录入'], [25, 'APP录入'], [40, '由盘点单生成']]),
  ],
  rowButtons: [{ code: 75, label: '发货' }, { code: 76, label: '收货' }],
  setup: { [WIDE_TENANT]: { enablePrichgDispatch: true, enableNegStck: true, promptNegStck: true } },
  users: [{
    phone: '13800000018',
    password: '123456',
    name: '蒋芳',
    about: '老板，上千种商品的大仓，可以变价调拨，缺货只提示',
    places: [{ tenant: WIDE_TENANT, role: 'manager' }],
  }],
  samples: stockSamples,
  filledBySamples: goodsOf,
}
