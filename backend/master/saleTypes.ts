import type { SaleType } from '@/api/bill'
import { containedIn, equalTo, Records } from '../kit/records'

interface SaleTypeRecord extends SaleType {
  id: string
  isStop: boolean
}

type Rule = 'isSubsidy' | 'isAmountClearing' | 'isJudgeNegativeGrossProfit' | 'isCompareBasePrice'

function saleType(code: string, name: string, iconPath: string, ...rules: Rule[]): SaleTypeRecord {
  return {
    id: code,
    code,
    name,
    iconPath,
    isStop: false,
    isSubsidy: rules.includes('isSubsidy'),
    isAmountClearing: rules.includes('isAmountClearing'),
    isJudgeNegativeGrossProfit: rules.includes('isJudgeNegativeGrossProfit'),
    isCompareBasePrice: rules.includes('isCompareBasePrice'),
  }
}

const badge = (iconText: string, color: string) => JSON.stringify({ iconText, color })

/** The JSON text of the last badge is cut off in the middle, as it is in old records. */
export const saleTypes = new Records([
  saleType('1', '正常', '', 'isJudgeNegativeGrossProfit', 'isCompareBasePrice'),
  saleType('2', '赠送', badge('赠', '#FAAD14'), 'isAmountClearing'),
  saleType('3', '兑奖', badge('奖', '#1A8BFF'), 'isAmountClearing', 'isSubsidy'),
  saleType('4', '陈列', badge('陈', '#1ABEC4'), 'isAmountClearing', 'isSubsidy'),
  saleType('5', '特价', badge('特', '#52C41A'), 'isSubsidy'),
  saleType('6', '补货', badge('补', '#FF4D4F').slice(0, -5), 'isAmountClearing'),
], { filters: { keywords: containedIn('name', 'code'), status: equalTo('isStop') } })
