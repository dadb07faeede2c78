import type { Shipper } from '@/api/bill'

export const MOST = 5

/** Equal shares in whole percent. The first one takes what is left over. */
export function shareOut(shippers: Shipper[]): Shipper[] {
  const share = Math.floor(100 / shippers.length)
  return shippers.map((shipper, index) => ({
    ...shipper,
    deliveryRate: index ? share : 100 - share * (shippers.length - 1),
  }))
}

/** What is wrong with each row; empty texts where nothing is. */
export function objectionsTo(shippers: Shipper[]) {
  const total = shippers.reduce((sum, { deliveryRate }) => sum + Number(deliveryRate), 0)

  function whoIsWrong({ shipperBy }: Shipper) {
    if (!shipperBy)
      return '请选择配送人'
    return shippers.filter(other => other.shipperBy === shipperBy).length > 1 ? '配送人不能重复' : ''
  }

  /** An emptied field holds an empty text, not a number. */
  function shareIsWrong({ deliveryRate }: Shipper) {
    if (String(deliveryRate ?? '') === '')
      return '请输入占比比例'
    return total > 100 ? '占比之和不能超过100%' : total < 100 ? '占比之和不能少于100%' : ''
  }

  return shippers.map(shipper => ({ shipper: whoIsWrong(shipper), share: shareIsWrong(shipper) }))
}
