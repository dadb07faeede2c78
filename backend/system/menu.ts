import type { Right } from './rights'
import { idOf } from '../kit/make'

interface AppFunction {
  id: string
  name: string
  path: string
  hidden: boolean
  sortNo: number
  meta: { icon: string, perms: Right[] }
}

interface Group {
  name: string
  children: { id: string, name: string, children: AppFunction[] }[]
}

type Entry = [name: string, icon: string, path: string, ...rights: Right[]]

/**
 * Every function of the app. A user sees those for which he holds one of the rights, or which need
 * none. A to-do entry opens the list of the function that is named like its type of bill.
 */
const functions: Record<string, Entry[]> = {
  开单: [
    ['销售订单', 'sale_order_add.png', '/pages/saleOrder/list/list?add=true', 'bill:sale:order:save'],
    ['销售单', 'bill_sale_add.png', '/pages/sale/list/list?add=true', 'bill:sale:save'],
    ['销售退货单', 'bill_sale_return_add.png', '/pages/sale/list/list?add=true&billCatId=6', 'bill:sale:save'],
    ['采购单', 'bill_purchase_add.png', '/pages/purchase/list/index?add=true', 'bill:purchase:save'],
    ['采购退货单', 'bill_purchase_return_add.png', '/pages/purchase/list/index?add=true&return=true', 'bill:purchase:save'],
    ['调拨单', 'bill_dispatch_add.png', '/pages/dispatch/list/list?add=true', 'bill:dispatch:save'],
    ['盘点单', 'inventory_add.png', '/pages/inventoryCheck/list/index?add=true', 'bill:inventory:save'],
    ['盘点盈亏单', 'inventory_profit_loss_add.png', '/pages/inventoryProfitLoss/index?add=true', 'bill:inventory:profit:loss:save'],
    ['收款单', 'bill_receipt_add.png', '/pages/receipt/selectType/selectType', 'bill:receipt:save'],
    ['批量收款', 'bill_receipt_batch.png', '/pages/receiptBatch/index', 'bill:receipt:save'],
    ['预收款', 'bill_pre_receipt_add.png', '/pages/collection/edit/edit', 'bill:advance:receipts:save'],
    ['费用报销单', 'bill_fee_add.png', '/pages/fee/edit/edit', 'bill:fee:expense:save'],
  ],
  查单: [
    ['销售订单', 'sale_order.png', '/pages/saleOrder/list/list', 'bill:sale:order:query'],
    ['销售单', 'bill_sale.png', '/pages/sale/list/list', 'bill:sale:query'],
    ['采购单', 'bill_purchase.png', '/pages/purchase/list/index', 'bill:purchase:query'],
    ['调拨单', 'bill_dispatch.png', '/pages/dispatch/list/list', 'bill:dispatch:query'],
    ['盘点单', 'inventory.png', '/pages/inventoryCheck/list/index', 'bill:inventory:query'],
    ['盘点盈亏单', 'inventory_profit_loss.png', '/pages/inventoryProfitLoss/index', 'bill:inventory:profit:loss:query'],
    ['收款单', 'bill_receipt.png', '/pages/receipt/list/list', 'bill:receipt:query'],
    ['预收款', 'bill_pre_receipt.png', '/pages/collection/list/list', 'bill:advance:receipts:query'],
    ['费用报销单', 'bill_fee.png', '/pages/fee/list/list', 'bill:fee:expense:query'],
  ],
  仓配: [
    ['库存查询', 'inventory_query.png', '/pages/inventory/index', 'report:stock:query'],
    ['配送单', 'delivery.png', '/pages/delivery/list/list', 'bill:delivery:query'],
    ['我的配送', 'my-delivery.png', '/pages/delivery/myList/myList', 'delivery:mine'],
    ['拣货任务', 'pick_task.png', '/pages/picking/task', 'picking:manage'],
    ['我的拣货', 'pick_task_mine.png', '/pages/picking/mine/task', 'picking:mine'],
  ],
  拜访: [
    ['客户拜访', 'visit_customer.png', '/pages/visit/customer/list', 'visit:customer'],
    ['我的规划', 'visit_mine_plan.png', '/pages/visit/saleManager/editVisitPlan', 'visit:mine'],
    ['我的记录', 'visit_mine_record.png', '/pages/visit/mine/record', 'visit:mine'],
    ['我的速记', 'undo.png', '/pages/visit/customer/shorthand/list', 'visit:mine'],
    ['拜访规划', 'visit_plan.png', '/pages/visit/saleManager/plan', 'visit:manage'],
    ['拜访记录', 'visit_salesman_record.png', '/pages/visit/saleManager/busiVisitRecord/busiVisitRecord', 'visit:manage'],
    ['客户地图', 'customer_map.png', '/pages/visit/map/customerMap/customerMap', 'bsd:customer:query'],
    ['员工地图', 'employee_map.png', '/pages/visit/map/staffMap/selectStaff', 'visit:manage'],
  ],
  报表: [
    ['数据看板', 'dashboard.png', '/pages/report/dashboard/index', 'report:saling:query'],
    ['销售统计', 'bill_sale.png', '/pages/report/saleCount/index', 'report:saling:query'],
    ['销售排行', 'sale-ranking.png', '/pages/report/saleRanking/index', 'report:saling:query'],
    ['提成统计', 'sale-commission.png', '/pages/commission/list/list', 'report:saling:query'],
    ['客户对账', 'customer_reconciliation.png', '/pages/report/customerAccounting/list/list', 'bsd:customer:query'],
    ['客户预警', 'customer_warning.png', '/pages/report/customerWarning/index', 'bsd:customer:query'],
    ['回款统计', 'returned_money.png', '/pages/report/handledReturnMoney/index', 'report:profit:query'],
    ['费用统计', 'fee-total.png', '/pages/report/feeTotal/index', 'report:profit:query'],
    ['经营利润', 'operating_profit.png', '/pages/report/operatingProfit/index', 'app:operating:profi:report'],
  ],
  资料: [
    ['商品', 'goods.png', '/pages/good/list/list', 'bsd:goods:query'],
    ['客户', 'customer.png', '/pages/customer/list/list', 'bsd:customer:query'],
    ['连锁客户', 'customer_chain.png', '/pages/chainCustomers/list/chainCustomersList/list', 'bsd:chain:customer:query'],
    ['部门员工', 'employee.png', '/pages/employee/list/list', 'bsd:employee:query'],
    ['操作员', 'operator.png', '/pages/operator/list/list', 'sys:operator'],
    ['商城用户', 'shop_user.png', '/pages/shop/user/index', 'shop:user'],
  ],
  办公: [
    ['待办事项', 'shorthand.png', '/pages/mine/undo'],
    ['参数配置', 'setup.png', '/pages/system/setup/index', 'sys:param', 'sys:param:query'],
    ['商城分享', 'shop_user.png', '/pages/mine/shopBarCode'],
  ],
}

export function menuFor(rights: Right[]): Group[] {
  const groups = Object.entries(functions).map(([group, entries]) => ({
    name: group,
    children: [{
      id: idOf('menu', group),
      name: group,
      children: entries
        .map(([name, icon, path, ...perms], index) => ({
          id: idOf('menu', group, name),
          name,
          path,
          hidden: false,
          sortNo: index + 1,
          meta: { icon, perms },
        }))
        .filter(({ meta: { perms } }) => !perms.length || perms.some(right => rights.includes(right))),
    }],
  }))
  return groups.filter(group => group.children[0].children.length)
}

/** The common functions of a user who has never chosen any, in the form in which the app saves them. */
export function firstChoice(menu: Group[]) {
  return menu
    .flatMap(({ name: group, children: [{ children }] }) => children.slice(0, 2).map(entry => ({ group, entry })))
    .slice(0, 8)
    .map(({ group, entry }, key) => ({
      key,
      perms: entry.meta.perms,
      name: entry.name,
      isShow: true,
      path: entry.path,
      componentName: { ...entry, namePrefix: { 开单: '开', 查单: '查' }[group] ?? '' },
    }))
}
