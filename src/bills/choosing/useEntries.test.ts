import type { Layout } from './entry'
import type { Bill, Line, OfferedGoods } from '@/api/bill'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { flushDrafts } from '@/store/drafts'
import { accepted, device } from '../../../tests/support/uni'
import { lineTypeOf } from '../kinds/selling/saleTypes'
import { soldLines } from '../kinds/selling/soldLines'
import { pricedUnits } from '../lines/price'
import { lineOf } from './entry'
import { useEntries } from './useEntries'

const unitList = [
  { unitType: 0, unitName: '瓶', convertRelation: 1 },
  { unitType: 1, unitName: '箱', convertRelation: 24, grossWeight: 13 },
] as const

/** Sold by the box at 96, by the bottle at 4.5. Only the box has been weighed. */
function offered(goodsId: string, fields: Partial<OfferedGoods> = {}): OfferedGoods {
  return {
    id: `record-${goodsId}`,
    goodsId,
    goodsDetail: {
      baseInfo: { isPackingRation: false },
      unitList: [...unitList],
      priceList: [{ unitType: 0, pricetypeName: '批发价', price: 4.5 }, { unitType: 1, pricetypeName: '批发价', price: 100 }],
    },
    unitType: 1,
    unitName: '箱',
    unitConvert: 24,
    grossWeight: 13,
    priceSource: '批发价',
    originalPrice: 96,
    discountRate: 100,
    unitPrice: 96,
    saleSpecialCode: '1',
    saleSpecialName: '正常',
    unitQuantity: '',
    quantity: '',
    unitAssist: '',
    availableStockQtyAssist: '',
    ...fields,
  }
}

const water = offered('water')
const beer = offered('beer')

const ALL: Layout = { multiUnit: true, gift: true }
const ONE: Layout = { multiUnit: false, gift: false }

/** The page as it is opened for a bill; the lines that get onto it are collected. */
function openPage({ layout = ALL, id = 'bill' } = {}) {
  const lines: Line[] = []
  const user = { layout }
  const entries = useEntries({
    unitsFor: goods => pricedUnits(goods, {}, soldLines),
    lineOf: (entry, unit) => lineOf(entry, unit, { id, warehouseId: 'depot' } as Bill, soldLines),
    layout: () => user.layout,
    put: fresh => lines.push(...fresh),
  })
  entries.keep('typed', id)
  return { user, lines, entries }
}

let issued = 0
let answerIds: () => void

/** Each request for ids waits until it is answered. */
function holdIds() {
  device.onRequest = () => new Promise((resolve) => {
    answerIds = () => resolve(accepted(Array.from({ length: 50 }, () => `id-${++issued}`)))
  })
}

const turn = () => new Promise(resolve => setTimeout(resolve))

beforeEach(() => {
  issued = 0
  device.onRequest = () => accepted(Array.from({ length: 50 }, () => `id-${++issued}`))
})

describe('what is typed', () => {
  it('gets onto the bill as one line for each unit and gift', async () => {
    const { entries, lines } = openPage()
    await turn()
    const [bottles, boxes, gift] = entries.fieldsOf(water)
    entries.type(bottles, '2')
    entries.type(boxes, '0.2')
    entries.type(gift, '3')
    entries.type(entries.fieldsOf(beer)[0], '0')
    await entries.confirm()
    expect(lines).toMatchObject([
      { goodsId: 'water', warehouseId: 'depot', unitName: '瓶', unitQuantity: 2, quantity: 2, unitPrice: 4.5, saleAmount: 9 },
      // At 96, as the goods are offered, not at the 100 of the price list. And 0.2 boxes are rounded to whole bottles.
      { unitName: '箱', unitQuantity: 0.209, quantity: 5, unitPrice: 96, unitAssist: '5瓶' },
      { unitName: '瓶', unitQuantity: 3, isGift: true, saleSpecialName: '赠送', saleAmount: 0, priceSource: '手工录入' },
    ])
    expect(lines.map(({ grossWeight }) => grossWeight)).toEqual([undefined, 13, undefined])
    expect(new Set(lines.map(({ id }) => id)).size).toBe(3)
    expect(entries.fieldsOf(water).map(({ unitQuantity }) => unitQuantity)).toEqual(['', '', ''])
  })

  it('is rounded once, however often it is looked at', () => {
    const { entries } = openPage()
    const [, boxes] = entries.fieldsOf(water)
    entries.type(boxes, '0.2')
    entries.round(boxes)
    entries.round(boxes)
    expect(boxes).toMatchObject({ unitQuantity: 0.209, quantity: 5 })
  })

  it('leaves its field at once and the bill gets it once, when ids come late', async () => {
    holdIds()
    const { entries, lines } = openPage()
    const [bottles] = entries.fieldsOf(water)
    entries.type(bottles, '2')
    const first = entries.confirm()
    expect(bottles.unitQuantity).toBe('')
    entries.type(bottles, '5')
    const second = entries.confirm()
    expect(lines).toEqual([])
    await turn()
    answerIds()
    await Promise.all([first, second])
    expect(lines.map(({ unitQuantity }) => unitQuantity)).toEqual([2, 5])
    expect(new Set(lines.map(({ id }) => id)).size).toBe(2)
  })

  it('is taken up once by the next page, when ids come after the first was closed', async () => {
    holdIds()
    const before = openPage()
    before.entries.type(before.entries.fieldsOf(water)[0], '2')
    const late = before.entries.confirm()
    before.entries.stop()
    await turn()
    const answerBefore = answerIds
    const after = openPage()
    await after.entries.arrange()
    answerBefore()
    await late
    expect(before.lines).toEqual([])
    expect(after.entries.fieldsOf(water)[0].unitQuantity).toBe('2')
  })

  it('waits for the next time when no ids can be had', async () => {
    device.onRequest = () => {
      throw new Error('no network')
    }
    vi.spyOn(console, 'warn').mockReturnValue()
    const { entries, lines } = openPage()
    entries.type(entries.fieldsOf(water)[0], '2')
    await expect(entries.confirm()).rejects.toBeTruthy()
    device.onRequest = () => accepted(['id-1'])
    await entries.confirm()
    expect(lines).toMatchObject([{ id: 'id-1', unitQuantity: 2 }])
    vi.restoreAllMocks()
  })

  it('belongs to the goods, not to the row that another search takes away', () => {
    const { entries } = openPage()
    entries.type(entries.fieldsOf(water)[0], '2')
    const later = offered('water', { id: 'another record', unitPrice: 90 })
    expect(entries.fieldsOf(later)[0]).toMatchObject({ unitQuantity: '2', goods: { unitPrice: 90 } })
  })

  it('survives the end of the app, for its own bill', async () => {
    const before = openPage()
    await turn()
    before.entries.type(before.entries.fieldsOf(water)[0], '2')
    flushDrafts()

    const after = openPage()
    await after.entries.arrange()
    expect(after.entries.fieldsOf(offered('water'))[0].unitQuantity).toBe('2')
    await after.entries.confirm()
    expect(after.lines).toMatchObject([{ id: 'id-1', unitQuantity: 2 }])

    const other = openPage({ id: 'other bill' })
    await other.entries.arrange()
    expect(other.entries.isAnyEntered).toBe(false)
  })

  it('gets onto the bill when the user has no field for it any more', async () => {
    const { user, entries, lines } = openPage()
    await turn()
    const [bottles, boxes] = entries.fieldsOf(water)
    entries.type(bottles, '2')
    entries.type(boxes, '1')
    user.layout = ONE
    await entries.arrange()
    expect(entries.fieldsOf(water)).toMatchObject([{ unitType: 0, unitQuantity: '2' }])
    expect(lines).toMatchObject([{ unitName: '箱', unitQuantity: 1 }])
  })
})

it('sells in the unit and the way that was chosen', async () => {
  const { entries, lines } = openPage({ layout: ONE })
  await turn()
  const [field] = entries.fieldsOf(offered('water', { supplierId: 'spring' }))
  entries.type(field, '-3')
  entries.chooseUnit(field, 0)
  entries.chooseType(field, lineTypeOf({ code: '3', name: '兑奖', isSubsidy: true, isAmountClearing: true, isJudgeNegativeGrossProfit: false, isCompareBasePrice: false }))
  await entries.confirm()
  expect(lines).toMatchObject([{ unitName: '瓶', quantity: -3, saleSpecialCode: '3', supplierId: 'spring', saleAmount: 0, isGift: false }])
  // For the next quantity, the field is back at the unit and type of the goods.
  expect(field).toMatchObject({ unitType: 1, lineType: undefined })
})
