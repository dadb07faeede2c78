import type { NoteDraft, OpenedNote } from './notes'
import type { Operator } from '@/api/operator'
import type { NoteBody, NoteType } from '@/api/visit'
import type { Choosable } from '@/composables/selector/params'
import dayjs from 'dayjs'
import { computed, onBeforeUnmount, reactive, ref, shallowRef } from 'vue'
import { getOpratorList } from '@/api/operator'
import { getShorthandDetail, getShorthands, saveShorthand } from '@/api/visit'
import { getUserInfo } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useSelection } from '@/composables/selector/useSelection'
import { useHandOver } from '@/composables/useHandOver'
import { useLatest } from '@/composables/useLatest'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { onLoad } from '@/platform/page-load'
import { ALL_NOTES, ATTACHMENTS, EDITED_NOTE, isEditable, NOTE, noteBody } from './notes'

/** In minutes: the phone's clock and the server's may differ. */
const SAME_TIME = 10

export interface Colleague extends Operator {
  isDone?: boolean
}

/** All logins in use whose name holds the text. */
export async function findOperators(keywords = ''): Promise<Operator[]> {
  const page = await getOpratorList({ data: { keywords, status: false }, page: { current: 1, size: 9999, total: 0 } })
  return page?.records ?? []
}

/** A note that is written, changed or read. */
export function useNote() {
  const { ask } = useLatest()
  const { write } = useWrite()
  const { backFrom } = useWayOut()

  /** Nothing for a new note. */
  const stored = storage.get<OpenedNote>(EDITED_NOTE.key)
  const canEdit = isEditable(stored)
  const userId = getUserInfo()?.user?.userId
  const customerId = ref('')
  let isSaved = false

  const draft = reactive<Omit<NoteDraft, 'atUsers' | 'atCustomerIds'>>({
    id: stored?.id ?? '',
    shorthandType: String(stored?.shorthandType ?? NOTE) as NoteType,
    title: stored?.title ?? '',
    remarks: stored?.remarks ?? '',
    fileIds: stored?.fileIds ?? [],
  })
  const customers = shallowRef<Choosable[]>((stored?.atCustomerIds ?? []).map(id => ({ id, name: '' })))
  const content = () => JSON.stringify([draft, customers.value.map(({ id }) => id)])
  const known = content()
  const back = backFrom(() => canEdit && !isSaved && content() !== known)

  /** Nothing until the logins behind a stored note's mentions have been read: meanwhile these stay as they are. */
  const colleagues = shallowRef<Colleague[] | undefined>(stored ? undefined : [])
  const mentions = computed(() => colleagues.value ?? stored?.atUsers ?? [])

  function readColleagues() {
    return ask(() => findOperators(), operators => colleagues.value = operators.flatMap((operator) => {
      const mention = stored?.atUsers?.find(({ userId }) => userId === operator.userId)
      return mention ? [{ ...operator, isDone: mention.isDone }] : []
    }))
  }

  /** The picker has whole records only of those whom it has listed. */
  function takeColleagues(listed: Operator[], chosen: Choosable[]) {
    const known = [...colleagues.value ?? [], ...listed]
    colleagues.value = chosen.flatMap(({ id }) => known.find(operator => operator.id === id) ?? [])
  }

  const selectCustomers = useSelection('customer', 'customerList', chosen => customers.value = chosen.map(({ id, name }) => ({ id, name })))

  function openCustomers() {
    const ids = customers.value.map(({ id }) => id)
    selectCustomers({
      placeholder: '客户名称/客户编号/联系电话',
      list: customers.value,
      multiple: true,
      isShorthand: true,
      ...!canEdit && { isDisabled: true, title: '被@客户', defaultQueryParam: { ids } },
    })
  }

  const openAttachments = useHandOver(ATTACHMENTS, fileIds => draft.fileIds = fileIds)

  /** A new note that was sent without an answer. Its id comes from the server. */
  let tried: { body: NoteBody, time: number } | undefined

  /** Its id, if it has arrived. */
  async function findLost(): Promise<string | undefined> {
    if (!tried)
      return
    const { body, time } = tried
    const category = customerId.value ? undefined : ALL_NOTES
    const { records } = await getShorthands({ data: { customerId: customerId.value, keywords: '', isDone: false, category }, page: { current: 1, size: 20 } })
    const alike = records.find(({ createBy, remarks }) => createBy === userId && remarks === body.remarks)
    // The same words may have been written long ago.
    const note = alike && await getShorthandDetail(alike.shorthandId)
    return note && Math.abs(dayjs(note.createTime).diff(time, 'minute')) < SAME_TIME ? note.id : undefined
  }

  function save() {
    const body = noteBody({ ...draft, atUsers: mentions.value, atCustomerIds: customers.value.map(({ id }) => id) }, customerId.value)
    if (!body.remarks)
      return toast('没有内容')
    if (isSaved)
      return
    write({
      record: stored?.id,
      async send() {
        const id = body.id || await findLost()
        tried = { body, time: Date.now() }
        return saveShorthand({ ...body, id: id ?? '' })
      },
      landed: stored ? undefined : findLost,
      repeats: true,
      done() {
        isSaved = true
        back()
      },
      tells: [EDITED_NOTE.event],
      title: '保存中...',
    })
  }

  onLoad((query) => {
    customerId.value = query.customerId ?? ''
    if (stored)
      readColleagues()
  })
  onBeforeUnmount(() => storage.remove(EDITED_NOTE.key))

  return {
    stored,
    canEdit,
    customerId,
    draft,
    customers,
    colleagues,
    mentions,
    readColleagues,
    takeColleagues,
    openCustomers,
    openAttachments: () => openAttachments(draft.fileIds),
    save,
    back,
  }
}
