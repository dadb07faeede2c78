import type { VisitDetail, VisitRecord, VisitState } from '@/api/visit'
import type { ApiResponse } from '@/common/utils/request'
import type { Write } from '@/composables/write'
import { onPullDownRefresh } from '@dcloudio/uni-app'
import { ref, shallowRef, watch } from 'vue'
import { customerList, REVISIT_STATE } from '@/api/activityVisit'
import { getCustomerVisitDetail, getMyVisitRecord, signinVisit, signoutVisit, skipVisit } from '@/api/visit'
import { checkLocationPermission, getLocation } from '@/common/utils/location'
import { askUser } from '@/common/utils/plugin'
import { takenOnce } from '@/composables/takenOnce'
import { useArrival } from '@/composables/useArrival'
import { useLatest } from '@/composables/useLatest'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { storedAs } from '@/composables/write'
import { onLoad } from '@/platform/page-load'
import { isOpen, VISIT_CHANGED } from './visitState'

export interface SignFailure {
  title: string
  address?: string
  /** HTML. */
  message?: string
}

const WAITING = '加载中...'

/** In milliseconds. A sooner sign-out may be a second tap on the same spot, and end the day's only visit: so the user is asked. */
const SHORTEST_VISIT = 60_000

/** `leaves` is what a success changes in the visit. A sign-in gives it a new id, which is only known once the visit is loaded again. */
const SIGN_IN = { name: '签到', send: signinVisit, isDone: isOpen, leaves: { id: '', isCheckIn: true, isSignOut: false, isClick: true } }
const SIGN_OUT = { name: '签退', send: signoutVisit, isDone: (visit: VisitState) => !isOpen(visit), leaves: { isSignOut: true, isClick: false } }

/** The Chinese words in a message of the platform, if there are any: the rest is codes, and advice to developers. */
const wordsOf = (failure = '') => /\w*[\u4E00-\u9FFF][\w\u3001-\u9FFF，]*/.exec(failure)?.[0]

/** The visit to one customer: what is known of him, and signing in, signing out and passing by. */
export function useVisit(showFailure: (failure: SignFailure) => void) {
  const { withMask, write, isBusy } = useWrite()
  const { isClosed } = useWayOut()
  const { ask, failed, loading } = useLatest()

  const customerId = ref('')
  const visit = shallowRef<VisitDetail>()
  const dueRevisits = ref(0)
  let beganAt = Number.NEGATIVE_INFINITY
  watch(visit, (now, before) => {
    if (now && before && isOpen(now) && !isOpen(before))
      beganAt = Date.now()
  })

  /** Without an answer, the number stays as it was. */
  async function countDueRevisits(): Promise<number> {
    const query = { data: { label: REVISIT_STATE.DUE, customerId: customerId.value }, page: { current: 1, size: 999999 } }
    const page = await customerList(query).catch(failure => console.warn('revisits', failure))
    return page ? page.records?.length ?? 0 : dueRevisits.value
  }

  function load() {
    return withMask(async () => {
      if (await ask(() => getCustomerVisitDetail(customerId.value), found => visit.value = found ?? undefined))
        dueRevisits.value = await countDueRevisits()
    }, WAITING)
  }

  /** Shows what a step has changed, also if the visit can't be read again after it. */
  async function finish(title: string, known: Partial<VisitDetail>) {
    if (isClosed())
      return
    visit.value = { ...visit.value!, ...known }
    await load()
    uni.showToast({ title })
  }

  /** Makes sure that an open visit has its id, which is sent with all that is written for it. Answers whether the user can go on. */
  async function identify(): Promise<boolean> {
    const isKnown = () => Boolean(visit.value && (visit.value.id || !isOpen(visit.value)))
    if (!isKnown())
      await load()
    // A server may have no id for an open visit. Then it is enough that the visit was loaded.
    return isKnown() || Boolean(visit.value && !failed.value && !loading.value)
  }

  function change<Answer, Found>(step: Pick<Write<Answer, Found>, 'send' | 'landed' | 'closing' | 'done'>) {
    return write({ record: customerId.value, ...step, tells: [VISIT_CHANGED], title: WAITING })
  }

  /** A sign-in or sign-out is under way. `isBusy` can't tell: it is also on while the page reloads after Android's question for the position. */
  let isSigning = false

  async function sign(step: typeof SIGN_IN | typeof SIGN_OUT, recordId?: string) {
    if (isSigning)
      return
    isSigning = true
    await signHere(step, recordId).finally(() => isSigning = false)
  }

  async function signHere({ name, send, isDone, leaves }: typeof SIGN_IN | typeof SIGN_OUT, recordId?: string) {
    if (!await checkLocationPermission() || isClosed())
      return
    const fix = await withMask(() => getLocation(true, true), WAITING)
    if (isClosed())
      return
    if ('error' in fix) {
      console.warn('position', fix.error)
      return uni.showToast({ title: wordsOf(fix.error.errMsg) || '当前定位失败~', icon: 'none', duration: 2000 })
    }

    const { longitude, latitude, addressDetail } = fix
    const body = { customerId: customerId.value, longitude, latitude, addressDetail, recordId }
    await change<ApiResponse, VisitDetail>({
      send: () => send(body),
      landed: storedAs(() => getCustomerVisitDetail(customerId.value), isDone),
      done(answer) {
        if ('success' in answer && !answer.success)
          return showFailure({ title: `${name}失败`, address: addressDetail, message: answer.message })
        finish(`${name}成功`, 'customerId' in answer ? answer : leaves)
      },
    })
  }

  async function signOut() {
    if (isBusy.value)
      return
    if (Date.now() - beganAt < SHORTEST_VISIT && !await askUser({ title: '提示', content: '您刚刚签到，是否现在签退？' }))
      return
    if (!await identify())
      return
    dueRevisits.value = await withMask(countDueRevisits, WAITING)
    if (isClosed())
      return
    if (!dueRevisits.value || await askUser({ title: '提示', content: '有市场活动回访未完成，是否确认签退？' }))
      await sign(SIGN_OUT, visit.value?.id)
  }

  /** The record of today's visit, if the customer was passed by: only the record has the reason. */
  async function findSkipped(): Promise<VisitRecord | undefined> {
    const found = await getCustomerVisitDetail(customerId.value)
    if (!found?.isSkip)
      return
    const { records } = await getMyVisitRecord({ data: { customerIds: [customerId.value] }, page: { current: 1, size: 20 } })
    return records.find(({ recordId }) => recordId === found.id)
  }

  function skip(skipReasonName: string) {
    const done = () => finish('跳店成功', { isSkip: true })
    return change<unknown, VisitRecord>({
      send: () => skipVisit({ customerId: customerId.value, skipReasonName }),
      closing: takenOnce({ what: '跳店原因', read: findSkipped, isSame: stored => stored.skipReasonName === skipReasonName, told: done }),
      done,
    })
  }

  onLoad(({ id = '' }) => customerId.value = id)
  useArrival(load)
  onPullDownRefresh(load)

  return {
    visit,
    dueRevisits,
    failed,
    load,
    identify,
    signIn: () => sign(SIGN_IN),
    signOut,
    skip,
  }
}
