import type { Line } from '@/api/billModel'

/** Five bottles, each of a different batch, on a line in the big unit 箱. The ratios between the units have decimals. */
export const testGood: Line = {
  id: '1',
  goodsId: '5331876216019177265',
  warehouseId: '7161655653389532169',
  name: '牧歌酸奶',
  unitType: 1,
  unitName: '箱',
  unitConvert: 50.555,
  unitQuantity: 0.099,
  quantity: 5,
  unitAssist: '5瓶',
  isEnableExpiration: true,
  billManufactureDate: [1, 2, 3, 4, 5].map(day => ({ manufactureDate: `2026-06-0${day}`, quantity: 1 })),
  goodsDetail: {
    baseInfo: {},
    unitList: [
      { unitType: 1, unitName: '箱', convertRelation: 50.555 },
      { unitType: 2, unitName: '板', convertRelation: 25.555 },
      { unitType: 0, unitName: '瓶', convertRelation: 1 },
    ],
  },
}
