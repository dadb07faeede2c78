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

/** No visit is over so soon, and its customer has no other one that day: it was a second tap on the same spot. */
const SHORTEST_VISIT = 60_000

/** `leaves` is what its success tells of the visit. That has a new id, which only a reading brings. */
const SIGN_IN = { name: '签到', send: signinVisit, isDone: isOpen, leaves: { id: '', isCheckIn: true, isSignOut: false, isClick: true } }
const SIGN_OUT = { name: '签退', send: signoutVisit, isDone: (visit: VisitState) => !isOpen(visit), leaves: { isSignOut: true, isClick: false } }

/** What the platform says to people, if anything. Around it are codes, and advice to developers. */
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

  /** As many as before while nobody can tell. */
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

  /** What is known stands, also when the rest can't be read. */
  async function finish(title: string, known: Partial<VisitDetail>) {
    if (isClosed())
      return
    visit.value = { ...visit.value!, ...known }
    await load()
    uni.showToast({ title })
  }

  /** Whoever writes for an open visit needs its id. The user is told when that can't be had. */
  async function identify(): Promise<boolean> {
    const isKnown = () => Boolean(visit.value && (visit.value.id || !isOpen(visit.value)))
    if (!isKnown())
      await load()
    // A server may keep none.
    return isKnown() || Boolean(visit.value && !failed.value && !loading.value)
  }

  function change<Answer, Found>(step: Pick<Write<Answer, Found>, 'send' | 'landed' | 'closing' | 'done'>) {
    return write({ record: customerId.value, ...step, tells: [VISIT_CHANGED], title: WAITING })
  }

  /** The mask doesn't tell: where Android asks for the position, the user comes back to the page, and it is read anew. */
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

  /** The record of today's visit, if he has been passed by. Only that has the reason. */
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
      closing: takenOnce({ what: '跳店原因', read: findSkipped, isSame: stored => stored.skipReasonName === skipReasonName, shown: done }),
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
