import type { ShownType } from '../prices'
import type { UnitValue } from '../units'
import type { FlavourForm } from './model'
import type { HandOver } from '@/composables/useHandOver'

/** The two pages that edit one thing of all flavours, on a copy of them. */

export const UNIT_PAGE: HandOver<{ subGoodsList: FlavourForm[], field: UnitValue }, FlavourForm[]> = {
  page: '/pages/good/addEdit/components/subGoodsInfo/components/barCodeWeightVolumePage',
  key: 'subGoodsUnitList',
  event: 'subGoodsUnitList',
}

export const PRICE_PAGE: HandOver<{ subGoodsList: FlavourForm[], type: ShownType }, FlavourForm[]> = {
  page: '/pages/good/addEdit/components/priceManagement/components/subGoodsPricePage',
  key: 'subGoodsPriceList',
  event: 'subGoodsPriceList',
}

export const flavourTitle = ({ baseInfo }: FlavourForm, index: number) => `口味${index + 1}: ${baseInfo.multiflavorName}`
