import type { Area } from '../area'
import { dictionary } from '../../system/dictionaries'
import { cloudRoutes, storedPages } from './cloud'
import { cloudStore } from './cloudStore'
import { cloudSamples } from './samples'
import { printServer } from './server'
import { sharedBills } from './sharing'
import { printSetup } from './templates'

export const print: Area = {
  routes: [printSetup, cloudRoutes(cloudStore(cloudSamples))],
  openRoutes: [printServer, sharedBills, storedPages],
  dictionaries: [dictionary('print_status', [[0, '等待打印'], [1, '打印成功'], [2, '打印失败'], [3, '已取消']])],
}
