import { expect, it } from 'vitest'
import { taskIdOf } from './taking'

const ID = '1234567890123456789'

it.each([
  ['bare', ID, ID],
  ['as a text', `{"type":"PICKING_TASK","data":"${ID}"}`, ID],
  ['as a number', `{"type": "PICKING_TASK", "data": ${ID}}`, ID],
  ['of something else', `{"type":"GOODS","data":${ID}}`, `{"type":"GOODS","data":${ID}}`],
])('the code of a task holds its id %s', (_, code, id) => {
  expect(taskIdOf(code)).toBe(id)
})
