import type { UserForm } from './form'
import type { Outcome } from './shopUsers'
import type { MallReply } from '@/api/shopUser'
import { onBeforeUnmount, ref } from 'vue'
import { batchUpdateStateUserInfo, saveUserInfo } from '@/api/shopUser'
import { holdTaps } from '@/common/utils/taps'
import { block } from '@/composables/records/fields'
import { present } from '@/composables/records/present'
import { useRecordForm } from '@/composables/records/useRecordForm'
import { bodyOf, fieldsOf, formOf, withoutBlanks } from './form'
import { dropHandOver, takeOver } from './handOver'
import { confirmReview, isAccepted, isWaiting, LIST_REFRESH, only, review, STATE } from './shopUsers'

/** A longer message is the shop's stack trace. */
const LONGEST_MESSAGE = 100

function outcomeOf(reply: MallReply): Outcome {
  if (isAccepted(reply))
    return { isDone: true, text: '保存成功' }
  const isReadable = reply.Message && reply.Message.length <= LONGEST_MESSAGE
  return { isDone: false, text: isReadable ? reply.Message : '保存用户数据异常' }
}

async function saveState(user: UserForm): Promise<Outcome> {
  const State = Number(user.checkState ? STATE.ENABLED : STATE.DISABLED)
  const outcome = outcomeOf(await batchUpdateStateUserInfo({ State, ...only(user) }))
  if (outcome.isDone)
    user.state = State
  return outcome
}

async function admit(user: UserForm): Promise<Outcome> {
  const outcome = await review(user)
  if (outcome.isDone)
    Object.assign(user, { state: Number(STATE.ENABLED), checkState: true })
  return outcome
}

export function useUserForm(chooseGroups: () => void) {
  const given = takeOver()
  onBeforeUnmount(dropHandOver)

  const isEditing = ref(false)
  let isReviewing = false
  let carriedPassword = given.password
  const passwordOf = (user: UserForm) => withoutBlanks(user.typedPassword) || carriedPassword

  async function save(user: UserForm): Promise<Outcome> {
    const password = passwordOf(user)
    const saved = outcomeOf(await saveUserInfo(bodyOf(user, password)))
    if (!saved.isDone)
      return saved
    carriedPassword = password
    try {
      if (isReviewing)
        return await admit(user)
      return isWaiting(user) ? saved : await saveState(user)
    }
    finally {
      // Also when the second step fails: the list's row would bring the old password back.
      uni.$emit(LIST_REFRESH)
    }
  }

  const form = useRecordForm<UserForm, Outcome>({
    title: () => isEditing.value ? '编辑用户' : '用户详情',
    blank: () => formOf(given.user),
    create: async () => formOf(await present(given.user)),
    tabs(user) {
      const needsCustomer = !given.user || !isWaiting(given.user)
      const groups = fieldsOf({ isEditing: isEditing.value, needsCustomer, hasPassword: () => Boolean(passwordOf(user)), chooseGroups })
      return [{ blocks: groups.map(fields => block(user, fields, { isLocked: !isEditing.value })), slot: 'times' }]
    },
    confirms: user => !isReviewing || confirmReview(user),
    save,
    saved({ model, answer: { isDone, text } }) {
      uni.showToast({ title: text, icon: isDone ? 'success' : 'none' })
      if (!isDone)
        return
      model.typedPassword = ''
      setEditing(false)
    },
  })

  /** Other buttons come to lie under the finger. */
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
