import { expect, it, vi } from 'vitest'
import { takeModal } from '@/common/utils/plugin'
import { withSetup } from '../../tests/support/with-setup'
import { useWayOut } from './useWayOut'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

function pageWith(isChanged: boolean) {
  const leave = vi.fn()
  const { result: back } = withSetup(() => useWayOut().backFrom(() => isChanged, leave))
  return { back, leave }
}

it('lets who has changed nothing go at once', () => {
  const { back, leave } = pageWith(false)
  back()
  expect(takeModal()).toBeUndefined()
  expect(leave).toHaveBeenCalledOnce()
})

it('asks once before changed work is left, and again only after the user has stayed', async () => {
  const { back, leave } = pageWith(true)
  const first = back()
  back()
  const question = takeModal()
  expect(question?.content).toBe('内容尚未保存，是否离开？')
  expect(takeModal()).toBeUndefined()
  question?.success?.({ confirm: false, cancel: true })
  await first
  expect(leave).not.toHaveBeenCalled()

  const second = back()
  takeModal()?.success?.({ confirm: true, cancel: false })
  await second
  expect(leave).toHaveBeenCalledOnce()
})

it('follows what a save leads to while the user is asked, once the question has closed', async () => {
  const [leave, toSaved] = [vi.fn(), vi.fn()]
  const { result: { back, way } } = withSetup(() => {
    const way = useWayOut()
    return { way, back: way.backFrom(() => true, leave) }
  })
  const asked = back()
  way.leave(toSaved)
  expect(toSaved).not.toHaveBeenCalled()
  takeModal()?.success?.({ confirm: false, cancel: true })
  await asked
  expect(toSaved).toHaveBeenCalledOnce()
  expect(leave).not.toHaveBeenCalled()
})
