import type { Session } from '../../system/session'
import type { ChainCustomer } from '@/api/chainCustomer'
import type { Customer } from '@/api/customer'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { chainCustomersOf, customersOf, storesOf } from '../../master/customers'
import { demand, outcome, proposedCode, refuseUsedCode, trailOf } from '../../system/keeping'
import { requireRight } from '../../system/session'

function link(store: Customer, chain?: ChainCustomer): void {
  Object.assign(store, { isChainStore: Boolean(chain), chainCustomerId: chain?.id, chainCustomerName: chain?.name })
}

function objectionToJoining({ name, isSupplier, chainCustomerId }: Customer, chain: ChainCustomer): string | false {
  if (isSupplier)
    return `${name}也是供应商，不能作为门店`
  return Boolean(chainCustomerId) && chainCustomerId !== chain.id && `${name}已是其他连锁客户的门店`
}

export const chains = new Hono<Session>()
  .get('/customer/linkage/create', requireRight('bsd:chain:customer:new'), c =>
    answer(c, { id: newId(), code: proposedCode('L', chainCustomersOf(c.var.tenant).rows) }))
  .post('/customer/linkage/save', async (c) => {
    const records = chainCustomersOf(c.var.tenant)
    const sent = await bodyOf<ChainCustomer>(c)
    const known = records.known(sent.id)
    demand(c, known ? 'bsd:chain:customer:edit' : 'bsd:chain:customer:new')
    if (!sent.id || !sent.name || !sent.code)
      throw new Refusal('连锁客户名称和编号不能为空')
    refuseUsedCode(sent, records.rows)
    const chain = records.save({ ...sent, ...trailOf(c, known) })
    storesOf(c.var.tenant, chain.id).forEach(store => link(store, chain))
    return answer(c, chain.id)
  })
  .post('/customer/linkage/chainstore/list', async (c) => {
    const { id } = chainCustomersOf(c.var.tenant).find((await bodyOf<Customer>(c)).chainCustomerId)
    return answer(c, storesOf(c.var.tenant, id).map(({ id, name }) => ({ id, name })))
  })
  .post('/customer/linkage/chainstore/batch/save', requireRight('bsd:chain:customer:new'), async (c) => {
    const { chainCustomerId, ids } = await bodyOf<{ chainCustomerId: string, ids: Customer[] }>(c)
    const chain = chainCustomersOf(c.var.tenant).find(chainCustomerId)
    return answer(c, ids.map(({ id }) => {
      const store = customersOf(c.var.tenant).find(id)
      const objection = objectionToJoining(store, chain)
      if (!objection)
        link(store, chain)
      return outcome(objection, '添加成功')
    }))
  })
  .post('/customer/linkage/delete', requireRight('bsd:chain:customer:delete'), async c =>
    answer(c, (await bodyOf<Customer[]>(c)).map(({ id }) => {
      const store = customersOf(c.var.tenant).find(id)
      const objection = !store.isChainStore && `${store.name}已不是门店`
      link(store)
      return outcome(objection, '移出成功')
    })))
