import type { Finding } from './message-dialog'
import type { MessageRecord } from '@/common/utils/plugin'
import { describe, expect, it } from 'vitest'
import { groupFindings, toDialog } from './message-dialog'

const NO_ANSWER = '请求失败，可能原因：网络异常！'
const debt = { handleMsg: '客户欠款超限' }
const stock = { handleMsg: '库存不足', isBlockEx: true }

describe('toDialog', () => {
  it.each<[string, MessageRecord, { title?: string, text?: string, canGoOn?: boolean, groups?: number }]>([
    ['a request without answer, whatever the caller calls it', { errMsg: 'request:fail', errorTitle: '保存失败' }, {}],
    ['an empty record', {}, {}],
    ['a refusal', { success: false, message: '单据已审核', errorTitle: '保存失败' }, { title: '保存失败', text: '单据已审核' }],
    ['a refusal without words', { success: false, message: '', result: {} }, {}],
    ['a refusal with an empty list', { success: false, message: '单据已审核', result: [] }, { text: '单据已审核' }],
    ['a refusal that names what stops it', { success: false, message: '失败', result: { handles: [stock, debt] } }, { text: '库存不足' }],
    ['a success that is stopped all the same', { success: true, message: '成功', result: { handles: [stock] } }, { text: '库存不足' }],
    ['a success without findings', { success: true, message: '成功' }, {}],
    ['findings that may be ignored', { success: false, result: [debt, debt] }, { groups: 1, canGoOn: true }],
    ['findings of which one blocks', { success: false, result: [debt, stock] }, { groups: 2 }],
  ])('shows %s', (_, record, { title = '提示', text = NO_ANSWER, canGoOn = false, groups = 0 }) => {
    const dialog = toDialog(record)
    expect({ ...dialog, groups: dialog.groups.length }).toEqual({ title, text, canGoOn, groups })
  })

  it('blocks even when the blocking finding repeats the text of a harmless one', () => {
    expect(toDialog({ success: false, result: [debt, { ...debt, isBlockEx: true }] }).canGoOn).toBe(false)
  })
})

it('groups findings by heading, each text once, those without a heading first', () => {
  const findings: Finding[] = [
    { handleTitle: '价格', handleMsg: '低于最低价' },
    { handleTitle: '库存', handleMsg: '库存不足' },
    { handleMsg: '客户欠款超限' },
    { handleTitle: '价格', handleMsg: '高于建议价' },
    { handleTitle: '库存', handleMsg: '低于最低价' },
  ]
  expect(groupFindings(findings)).toEqual([
    { texts: ['客户欠款超限'] },
    { title: '价格', texts: ['低于最低价', '高于建议价'] },
    { title: '库存', texts: ['库存不足'] },
  ])
})
