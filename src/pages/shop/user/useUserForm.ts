import type { UserForm } from './form'
import type { Outcome } from './shopUsers'
import type { MallReply } from '@/api/shopUser'
import { onBeforeUnmount, ref } from 'vue'
import { batchUpdateStateUserInfo, saveUserInfo } from '@/api/shopUser'
import { isAsSent } from '@/common/utils/content'
import { announce } from '@/common/utils/news'
import { holdTaps } from '@/common/utils/taps'
import { block } from '@/composables/records/fields'
import { present } from '@/composables/records/present'
import { useRecordForm } from '@/composables/records/useRecordForm'
import { carriedUser, dropCarried } from './carriedUser'
import { bodyOf, fieldsOf, formOf, savedPart, withoutBlanks } from './form'
import { confirmReview, findUser, isAccepted, isIn, isWaiting, LIST_REFRESH, only, readUser, review, REVIEWED, STATE } from './shopUsers'

/** A longer message is the shop's stack trace. */
const LONGEST_MESSAGE = 100

/** How it went, and what changes on the page: the user is shown in his new state only once the shop has agreed. */
type Settled = Outcome & { changes?: Partial<UserForm> }

const SAVED = { isDone: true, text: '保存成功' }

const stateChange = (state: string) => ({ state: Number(state), checkState: state === STATE.ENABLED })

function outcomeOf(reply: MallReply): Settled {
  if (isAccepted(reply))
    return SAVED
  const isReadable = reply.Message && reply.Message.length <= LONGEST_MESSAGE
  return { isDone: false, text: isReadable ? reply.Message : '保存用户数据异常' }
}

async function saveState(user: UserForm, state: string): Promise<Settled> {
  const outcome = outcomeOf(await batchUpdateStateUserInfo({ State: Number(state), ...only(user) }))
  return outcome.isDone ? { ...outcome, changes: stateChange(state) } : outcome
}

async function admit(user: UserForm): Promise<Settled> {
  const outcome = await review(user)
  return outcome.isDone ? { ...outcome, changes: stateChange(STATE.ENABLED) } : outcome
}

export function useUserForm(chooseGroups: () => void) {
  const given = carriedUser()
  onBeforeUnmount(dropCarried)

  const isEditing = ref(false)
  let isReviewing = false
  let needsCustomer = true
  /** The user's present password, which every save sends along. Not even the form holds it. */
  let carriedPassword: string | undefined
  const passwordOf = (user: UserForm) => withoutBlanks(user.typedPassword) || carriedPassword

  function stateWanted(user: UserForm): string {
    if (isWaiting(user))
      return isReviewing ? STATE.ENABLED : STATE.WAITING
    return user.checkState ? STATE.ENABLED : STATE.DISABLED
  }

  async function save(user: UserForm): Promise<Settled> {
    const password = passwordOf(user)
    const saved = outcomeOf(await saveUserInfo(bodyOf(user, password)))
    if (!saved.isDone)
      return saved
    carriedPassword = password
    try {
      if (isReviewing)
        return await admit(user)
      return isWaiting(user) ? saved : await saveState(user, stateWanted(user))
    }
    finally {
      // Also when the second step fails: the first has changed the user, and the list must show him as he is now.
      announce(LIST_REFRESH)
    }
  }

  async function load(): Promise<UserForm> {
    const { Pwd, ...user } = await present(given).then(readUser)
    carriedPassword = Pwd
    needsCustomer = !isWaiting(user)
    return formOf(user)
  }

  /** Finds the outcome of a save that got no answer. The save can't just be sent again: the shop refuses to review a user twice. */
  async function findSaved(user: UserForm): Promise<Settled | undefined> {
    const password = passwordOf(user)
    const stored = await findUser(user)
    const state = stateWanted(user)
    if (!stored || !isIn(stored, state) || !isAsSent(stored, savedPart(bodyOf(user, password))))
      return
    carriedPassword = password
    return { ...isReviewing ? REVIEWED : SAVED, changes: stateChange(state) }
  }

  const form = useRecordForm<UserForm, Settled>({
    title: () => isEditing.value ? '编辑用户' : '用户详情',
    blank: formOf,
    create: load,
    load,
    idOf: () => given?.id,
    tabs(user) {
      const groups = fieldsOf({ isEditing: isEditing.value, needsCustomer, hasPassword: () => Boolean(passwordOf(user)), chooseGroups })
      return [{ blocks: groups.map(fields => block(user, fields, { isLocked: !isEditing.value })), slot: 'times' }]
    },
    confirms: user => !isReviewing || confirmReview(user),
    save,
    landed: user => () => findSaved(user),
    tells: [LIST_REFRESH],
    accepts: ({ isDone }) => isDone,
    saved({ answer: { isDone, text, changes }, follow }) {
      uni.showToast({ title: text, icon: isDone ? 'success' : 'none' })
      if (!isDone)
        return
      follow({ ...changes, typedPassword: '' })
      setEditing(false)
    },
  })

  /** Other buttons appear under the finger: they must not get the second tap of a double tap. */
  function setEditing(isOn: boolean) {
    holdTaps()
    isEditing.value = isOn
  }

  function submit(withReview: boolean) {
    isReviewing = withReview
    form.submit()
  }

  return { form, isEditing, edit: () => setEditing(true), submit }
}
