import type { Area } from '../area'
import { employees } from './employees'
import { loanPages } from './loanPages'
import { loans } from './loans'
import { mall } from './mall'
import { operators } from './operators'

export const staff: Area = {
  routes: [employees, operators, loans],
  openRoutes: [mall, loanPages],
  users: [{
    phone: '13800000025',
    password: '123456',
    name: '高长青',
    about: '老板，首页会推荐贷款',
    places: [{ tenant: '长青商贸', role: 'manager' }],
  }, {
    phone: '13800000027',
    password: '123456',
    name: '罗玉梅',
    about: '两个可用账套：一个是业务员，一个是不能改价的仓管员',
    places: [
      { tenant: '湘江食品配送', role: 'salesman' },
      { tenant: '长青商贸', role: 'clerk', roleName: '开单员' },
    ],
  }],
}
