import { describe, expect, it } from 'vitest'
import { filterOf, idsOf, noFilter, questionOf, statesOf } from './filter'

const states = [{ id: '0', name: '已保存', isDefault: true }, { id: '3', name: '已生效', isDefault: true }, { id: '6', name: '已审核' }]
const thisWeek = { dateType: '15', dateRangeKind: '45', state: [] }

describe('the question of a list', () => {
  it.each([
    ['asks for a period and no more', {}, thisWeek],
    ['names what is chosen and switched on', {
      keywords: '超市',
      chosen: { customerIds: [{ id: '1000000000000000001', name: '阳光超市' }], brandIds: [] },
      switches: { onlyReturn: true },
    }, { ...thisWeek, keywords: '超市', customerIds: ['1000000000000000001'], onlyReturn: true }],
    ['takes no amount for no limit, and 0 for no lower one', { amount: { lowValue: 0, highValue: '' } }, thisWeek],
    ['names an upper limit of 0', { amount: { lowValue: '', highValue: 0 } }, { ...thisWeek, endBillAmount: 0 }],
  ])('%s', (_, change, question) => {
    expect(questionOf({ ...noFilter('45'), ...change })).toEqual(question)
  })
})

describe('the filter of an address', () => {
  it.each([
    ['that only names the list', {}, '本周', { state: ['0', '3'] }],
    ['of a to-do entry', { state: '0,6', dateRangeKind: '90', billCatIds: '[{"text":"销售单","id":5}]' }, '不限', { dateRangeKind: '90', state: ['0', '6'], billCatIds: ['5'] }],
    ['with dates', { beginTime: '2026-03-01', endTime: '2026-03-05' }, '自定义', { dateRangeKind: '99', beginTime: '2026-03-01', endTime: '2026-03-05' }],
    ['with a broken category', { state: '3', billCatIds: '[{' }, '本周', { state: ['3'] }],
  ])('%s', (_, address, label, question) => {
    const filter = filterOf(address, '45')
    filter.chosen.state = statesOf(address, states)
    expect(filter.date.selectedDateRangeItem?.label).toBe(label)
    expect(questionOf(filter)).toEqual({ ...thisWeek, ...question })
  })

  it('counts the codes of its states also while nobody has named them', () => {
    expect(idsOf({ state: statesOf({ state: '0,6' }, []) })).toEqual({ state: ['0', '6'] })
  })
})
