import { expect, it, vi } from 'vitest'
import { messageRead, showMessage, takeMessage } from '@/common/utils/plugin'
import { refused } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { useResend } from './useResend'

const nextTurn = () => new Promise(resolve => setTimeout(resolve))

function warning() {
  const answer = refused('毛利过低').data as object
  showMessage({ ...answer, answer })
  return answer
}

/** What the message page does when the user goes on. */
function confirmMessage() {
  const record = takeMessage()
  uni.$emit('onConfirm')
  messageRead(record)
}

it('repeats exactly the call that was warned about', async () => {
  const send = vi.fn<(ignoreError: boolean, bill: { total: number }) => Promise<void>>(async (ignoreError) => {
    if (!ignoreError)
      throw warning()
  })
  const { result: save } = withSetup(() => useResend(send))
  const bill = { total: 12 }
  await save(bill)
  bill.total = 99
  confirmMessage()
  await nextTurn()
  expect(send.mock.calls).toEqual([[false, { total: 12 }], [true, { total: 12 }]])

  uni.$emit('onConfirm')
  await nextTurn()
  expect(send).toHaveBeenCalledTimes(2)
})

it('ignores the confirmation of another warning, and of any after its page is gone', async () => {
  const send = vi.fn(() => Promise.reject(warning()))
  const { result: save, unmount } = withSetup(() => useResend(send))
  await save()
  const own = takeMessage()

  warning()
  confirmMessage()
  await nextTurn()
  expect(send).toHaveBeenCalledTimes(1)

  unmount()
  uni.$emit('onConfirm')
  await nextTurn()
  expect(send).toHaveBeenCalledTimes(1)
  messageRead(own)
})
