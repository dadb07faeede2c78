import type { GoodsForm } from './model'
import type { GoodsUnit } from '@/api/goods'
import { expect, it } from 'vitest'
import { addFlavour, linkFlavour, removeFlavour, setUnits } from './changes'
import { handleEditBasicInfoData, handleFinallyData } from './model'

const BOTTLE: GoodsUnit = { unitType: 0, unitName: '瓶', unitTypeId: 'bottle', convertRelation: 1 }
const BOX: GoodsUnit = { unitType: 2, unitName: '盒', unitTypeId: 'box', convertRelation: 6 }
const CASE: GoodsUnit = { unitType: 1, unitName: '箱', unitTypeId: 'case', convertRelation: 24 }
const WHOLESALE = { isFixed: true, fixedPricetypeId: '3', pricetypeId: 'w', pricetypeName: '批发价' }

function soda(): GoodsForm {
  return handleEditBasicInfoData({
    baseInfo: { id: '1', code: 'A100', name: '汽水' },
    unitList: [{ ...CASE, barcode: 'C' }, { ...BOTTLE, barcode: 'B' }, { ...BOX, barcode: 'X' }],
    priceList: [
      { isFixed: true, fixedPricetypeId: '11', pricetypeName: '成本价', unitType: 0, price: 1 },
      { isFixed: false, pricetypeId: 'gone', pricetypeName: '旧价', unitType: 0, price: 9 },
      { ...WHOLESALE, unitType: 0, price: 2 },
      { ...WHOLESALE, unitType: 1, price: 0 },
    ],
  }, [{ id: 'w', name: '批发价', isFixed: true, fixedPricetypeId: '3' }])
}

function flavoured(...names: string[]): GoodsForm {
  const goods = { ...soda(), isMultiflavor: true }
  names.forEach(name => addFlavour(goods, { id: name, code: '', name: '' }, name))
  return goods
}

const barcodes = ({ unitList }: { unitList: GoodsUnit[] }) => unitList.map(({ barcode }) => barcode)

it('saves neither costs nor the prices of unknown types, and leaves an empty price out', () => {
  const { priceList, subGoodsList, baseInfo } = handleFinallyData(soda())
  expect(priceList?.map(({ pricetypeId, unitTypeId, price }) => [pricetypeId, unitTypeId, price]))
    .toEqual([['w', 'bottle', 2], ['w', 'box', undefined], ['w', 'case', undefined]])
  expect(subGoodsList).toBeUndefined()
  expect(baseInfo).toMatchObject({ bigUnit: '箱', middleUnitConvertRelation: 6, isEnableMiddleUnit: true })
})

it('saves units and prices only in the flavours, an empty price as 0', () => {
  const body = handleFinallyData(flavoured('柠檬'))
  expect([body.unitList, body.priceList]).toEqual([undefined, undefined])
  expect(body.subGoodsList?.[0].priceList.map(({ price }) => price)).toEqual([0, 0, 0])
})

it('keeps the current barcodes of units that stay, and remembers that of one that comes back, and its prices', () => {
  const goods = soda()
  const wholesale = () => goods.priceList.filter(({ pricetypeId }) => pricetypeId === 'w')
  wholesale()[1].price = 11
  setUnits(goods, [BOTTLE, CASE], 0)
  goods.unitList[1].barcode = 'C2'
  wholesale()[0].price = 3
  setUnits(goods, [BOTTLE, BOX, CASE], 0)
  expect(barcodes(goods)).toEqual(['B', 'X', 'C2'])
  expect(wholesale().map(({ price }) => price)).toEqual([3, 11, ''])
})

it('keeps the prices of a type that is called like one which the server works out', () => {
  const stored = { baseInfo: { id: '1', code: 'A100', name: '汽水' }, unitList: [BOTTLE, CASE], priceList: [{ isFixed: false, pricetypeId: 'own', pricetypeName: '成本价', unitType: 0 as const, price: 9 }] }
  const goods = handleEditBasicInfoData(stored, [{ id: 'own', name: '成本价', isFixed: false }])
  setUnits(goods, [BOTTLE], 0)
  expect(goods.priceList.find(({ pricetypeId }) => pricetypeId === 'own')?.price).toBe(9)
})

it('leaves flavours their prices and barcodes when the units change', () => {
  const goods = flavoured('柠檬', '茉莉')
  const wholesale = () => goods.subGoodsList[1].priceList.find(({ pricetypeId }) => pricetypeId)!
  wholesale().price = 3
  goods.subGoodsList[1].unitList[0].barcode = 'M'

  setUnits(goods, [BOTTLE, { ...CASE, convertRelation: 12 }], 1)
  expect(wholesale().price).toBe(3)
  expect(goods.subGoodsList.map(barcodes)).toEqual([['', ''], ['M', '']])
})

it('gives no flavour the number of another, and links goods once', () => {
  const goods = flavoured('柠檬', '茉莉')
  removeFlavour(goods, 0)
  addFlavour(goods, { id: '3', code: '', name: '' }, '青提')
  const lime = { baseInfo: { id: '4', code: 'B200', name: '青柠' }, unitList: [BOTTLE] }
  linkFlavour(goods, lime)
  linkFlavour(goods, lime)
  expect(goods.subGoodsList.map(({ baseInfo }) => `${baseInfo.code} ${baseInfo.name}`)).toEqual(['A100-2 茉莉', 'A100-3 青提', 'B200 汽水【青柠】'])
})
