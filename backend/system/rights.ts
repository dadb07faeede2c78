/** The rights that the app asks for, and who holds them. */
const sale = [
  'bill:sale:query',
  'bill:sale:save',
  'bill:sale:order:query',
  'bill:sale:order:save',
]

const cash = [
  'bill:receipt:query',
  'bill:receipt:save',
  'bill:receipt:active',
  'bill:advance:receipts:query',
  'bill:advance:receipts:save',
  'bill:fee:expense:query',
  'bill:fee:expense:save',
]

const purchase = [
  'bill:purchase',
  'bill:purchase:query',
  'bill:purchase:save',
]

const stock = [
  'bill:dispatch:query',
  'bill:dispatch:save',
  'bill:inventory:query',
  'bill:inventory:save',
  'bill:inventory:printexport',
  'bill:inventory:profit:loss:query',
  'bill:inventory:profit:loss:save',
  'report:stock:query',
  'picking:mine',
]

/** A driver corrects and settles bills at the customer's door. What he adds there is approved as it is saved: hence the last right. */
const driving = [
  'delivery:mine',
  'bill:delivery:save',
  'bill:sale:query',
  'bill:sale:save',
  'bill:sale:examine',
]

const visits = [
  'visit:customer',
  'visit:mine',
  'delivery:mine',
]

const customers = [
  'bsd:customer:query',
  'bsd:customer:new',
  'bsd:customer:editaddr',
]

const assortment = [
  'bsd:goods:query',
  'bsd:goods:new',
  'bsd:goods:edit',
  'bsd:goods:brand:new',
  'bsd:supplier:new',
]

const management = [
  'bill:sale:examine',
  'bill:delivery:query',
  'bill:delivery:save',
  'picking:manage',
  'visit:manage',
  'bsd:customer:edit',
  'bsd:customer:editexcludeaddr',
  'bsd:customer:delete',
  'bsd:chain:customer:query',
  'bsd:chain:customer:new',
  'bsd:chain:customer:edit',
  'bsd:chain:customer:delete',
  'bsd:goods:delete',
  'bsd:other:company:new',
  'bsd:custom:dict:new',
  'bsd:employee:query',
  'bsd:employee:new',
  'bsd:employee:edit',
  'bsd:employee:delete',
  'sys:operator',
  'sys:param',
  'sys:param:query',
  'sys:print:cloud:query',
  'sys:print:cloud:record:query',
  'shop:user',
  'report:saling:query',
  'report:saling:detail:query',
  'report:profit:query',
  'app:operating:profi:report',
]

export type Right = string

export const roles = {
  manager: { name: '老板', department: '总经办', rights: [...sale, ...cash, ...purchase, ...stock, ...visits, ...customers, ...assortment, ...management] },
  salesman: { name: '业务员', department: '销售部', rights: [...sale, ...cash, ...visits, ...customers, 'bsd:goods:query', 'report:saling:query', 'report:stock:query'] },
  clerk: { name: '仓管员', department: '仓储部', rights: ['bill:inventory:query', 'bill:inventory:save', 'report:stock:query', 'picking:mine'] },
  keeper: { name: '仓库主管', department: '仓储部', rights: [...stock, 'picking:manage', 'bill:delivery:query', 'bill:sale:query', 'bsd:goods:query'] },
  buyer: { name: '采购员', department: '采购部', rights: [...purchase, ...assortment, 'bill:sale:order:query', 'report:stock:query'] },
  driver: { name: '司机', department: '配送组', rights: [...driving, 'bsd:customer:query'] },
  cashier: { name: '出纳', department: '财务部', rights: [...cash, 'bill:sale:query', 'bill:delivery:query', 'bsd:customer:query', 'report:profit:query'] },
}

export type Role = keyof typeof roles

export function rightsOfRole(role: Role): Right[] {
  return roles[role].rights
}
