import { beforeEach, expect, it, vi } from 'vitest'
import { setTenantId, setToken, setUserInfo } from '@/common/utils/auth'
import { withSetup } from '../../../tests/support/with-setup'
import { useHomeData } from './useHomeData'

function enter(tenantId: string) {
  setTenantId(tenantId)
  setUserInfo({ tenantId, tenant: [], userRole: [], perms: [], menu: [] })
}

beforeEach(() => {
  setToken('token')
  enter('7')
})

const settled = () => new Promise(resolve => setTimeout(resolve))

/** A block whose answers come when the test lets them. */
function block(options?: { oneAtATime: boolean }) {
  const answers: ((answer: string) => void)[] = []
  const ask = () => new Promise<string>(resolve => answers.push(resolve))
  const { result, unmount } = withSetup(() => useHomeData(ask, options))
  return { ...result, unmount, answers }
}

it('shows the answer to the latest question, in whatever order they come', async () => {
  const { data, loading, answers, unmount } = block()
  uni.$emit('homePageShow')
  answers[1]('new')
  await settled()
  answers[0]('old')
  await settled()
  expect([data.value, loading.value]).toEqual(['new', false])
  unmount()
  uni.$emit('homePageShow')
  expect(answers).toHaveLength(2)
})

it('shows nothing of one tenant to another', async () => {
  const { data, answers, unmount } = block({ oneAtATime: true })
  answers[0]('of 7')
  await settled()
  uni.$emit('homePageShow')
  enter('8')
  answers[1]('late, of 7')
  await settled()
  uni.$emit('homePageShow')
  expect(data.value).toBeUndefined()
  answers[2]('of 8')
  await settled()
  expect(data.value).toBe('of 8')
  unmount()
})

it('shows nothing of one day on another, even if the new figures don\'t come', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-04T18:00') })
  const { data, answers, unmount } = block()
  answers[0]('of today')
  await settled()
  vi.setSystemTime(new Date('2024-03-05T08:00'))
  uni.$emit('homePageShow')
  expect(data.value).toBeUndefined()
  vi.useRealTimers()
  unmount()
})

it('asks once at a time where that is wanted, and never without a login', () => {
  const { answers, unmount } = block({ oneAtATime: true })
  uni.$emit('homePageShow')
  expect(answers).toHaveLength(1)
  unmount()

  setTenantId('')
  expect(block().answers).toHaveLength(0)
})
