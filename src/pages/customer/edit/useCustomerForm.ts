import type { CustomerForm } from './model'
import type { CustomerAddress, CustomerContact } from '@/api/customer'
import type { Field, Option, Tab } from '@/composables/records/fields'
import { shallowRef } from 'vue'
import { createCustomer, getAddId, getOne, saveCustomer } from '@/api/customer'
import { getPriceList, WHOLESALE } from '@/api/priceType'
import { redirectTo } from '@/common/utils/navigation'
import { hasPermission } from '@/common/utils/permission'
import { block } from '@/composables/records/fields'
import { present } from '@/composables/records/present'
import { useRecordForm } from '@/composables/records/useRecordForm'
import { leadBack, leaveAsChoice } from '@/composables/records/wayBack'
import { CUSTOMER_SAVED, HELP, LIST_PAGE } from '../constants'
import { addressFields, ATTACHMENTS, BANK, contactFields, IDENTITY, PAPERS, reach, RELATIONS, terms, USE } from './fields'
import { blankCustomer, bodyOf, clearItem, formOf, isFilled } from './model'

/** What the user may not change. Of a new customer he may fill in everything. */
export function locksOf(isAdd: boolean) {
  const lacks = (right: string) => !isAdd && !hasPermission(['bsd:customer:edit', right])
  return { address: lacks('bsd:customer:editaddr'), rest: lacks('bsd:customer:editexcludeaddr') }
}

/** The last row is only emptied. */
function rowBlocks<Row extends CustomerAddress | CustomerContact>(noun: string, rows: Row[], fields: Field<Row>[], isLocked: boolean) {
  return rows.map((row, index) => block(row, fields, {
    title: `${noun}${index + 1}`,
    isLocked,
    action: rows.length > 1 ? { text: '删除', icon: 'delete', run: () => void rows.splice(index, 1) } : { text: '清空', run: () => clearItem(row) },
  }))
}

export function useCustomerForm() {
  const priceTypes = shallowRef<Option[]>([])
  const storedTexts = new Set<string>()

  async function readPriceTypes() {
    const types = await getPriceList() ?? []
    priceTypes.value = types.map(({ id, name }) => ({ id, name }))
    return types
  }

  /** The customer can be edited without the price types, whose failure the request layer has shown. */
  async function usualPriceType() {
    const types = await readPriceTypes().catch(failure => console.warn('price types', failure))
    const wholesale = types?.find(({ name }) => name === WHOLESALE)
    return { applySupplyPrice: wholesale?.id, applySupplyPriceName: wholesale?.name }
  }

  function tabs(customer: CustomerForm, isAdd: boolean): Tab[] {
    const locks = locksOf(isAdd)
    const card = (fields: Field<CustomerForm>[]) => block(customer, fields, { isLocked: locks.rest })
    return [
      { text: '基本', blocks: [card(IDENTITY), card(RELATIONS), block(customer, reach(locks)), card(ATTACHMENTS), card(USE)] },
      { text: '结算', blocks: [card(terms({ options: () => priceTypes.value, renew: readPriceTypes }))] },
      { text: '辅助', blocks: [card(PAPERS), card(BANK)] },
      { text: '地址', blocks: rowBlocks('地址', customer.customerAddresss, addressFields(storedTexts), locks.rest), slot: 'addresses' },
      { text: '联系人', blocks: rowBlocks('联系人', customer.customerContacters, contactFields(storedTexts), locks.rest), slot: 'contacts' },
    ]
  }

  return useRecordForm<CustomerForm>({
    title: isAdd => isAdd ? '新增客户' : '编辑客户',
    help: HELP,
    blank: blankCustomer,
    async create() {
      const [{ id, code, discountRate }, priceType] = await Promise.all([createCustomer().then(present), usualPriceType()])
      return { id, code, discountRate, ...priceType }
    },
    async load(id) {
      const [stored, priceType] = await Promise.all([getOne({ id }), usualPriceType()])
      if (!stored)
        return undefined
      stored.customerAddresss?.forEach(({ address }) => storedTexts.add(address))
      stored.customerContacters?.forEach(({ name }) => storedTexts.add(name))
      return formOf({ ...stored, ...!stored.applySupplyPrice && priceType })
    },
    tabs,
    async save(customer) {
      const newRows = [...customer.customerAddresss, ...customer.customerContacters].filter(row => !row.id && isFilled(row))
      await Promise.all(newRows.map(async row => row.id = await getAddId()))
      return saveCustomer(bodyOf(customer))
    },
    tells: [CUSTOMER_SAVED],
    accepts: Boolean,
    saved({ model: { id, name }, answer, address, cheer, leaveSoon }) {
      if (!answer)
        return
      cheer()
      leaveAsChoice(address, { id, name })
      if (address.originUrl !== LIST_PAGE)
        return leaveSoon(() => leadBack(address))
      leaveSoon(() => redirectTo(`/pages/customer/info/info?id=${id}&strictMode=false`))
    },
  })
}
