import type { NoteDraft, OpenedNote } from './notes'
import type { Operator } from '@/api/operator'
import type { Note, NoteBody, NoteRow, NoteType } from '@/api/visit'
import type { Choosable } from '@/composables/selector/params'
import { mapValues, sortBy, xor } from 'es-toolkit'
import { computed, onBeforeUnmount, reactive, ref, shallowRef } from 'vue'
import { getOpratorList } from '@/api/operator'
import { getShorthandDetail, getShorthands, saveShorthand } from '@/api/visit'
import { getUserInfo } from '@/common/utils/auth'
import { isAsSent } from '@/common/utils/content'
import { quietly } from '@/common/utils/request'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useSelection } from '@/composables/selector/useSelection'
import { sentWithoutId } from '@/composables/sentWithoutId'
import { useHandOver } from '@/composables/useHandOver'
import { useLatest } from '@/composables/useLatest'
import { useUnsaved } from '@/composables/useUnsaved'
import { storedAs } from '@/composables/write'
import { onLoad } from '@/platform/page-load'
import { ALL_NOTES, ATTACHMENTS, EDITED_NOTE, isEditable, NOTE, noteBody } from './notes'

export interface Colleague extends Operator {
  isDone?: boolean
}

/** All logins in use whose name holds the text. */
export async function findOperators(keywords = ''): Promise<Operator[]> {
  const page = await getOpratorList({ data: { keywords, status: false }, page: { current: 1, size: 9999, total: 0 } })
  return page?.records ?? []
}

/** Sorts the lists in a note: the server gives colleagues and customers in any order. */
const inOrder = (note: object) => mapValues(note, (field: unknown) => Array.isArray(field) ? sortBy(field, [entry => String(entry.userId ?? entry)]) : field)

const isStored = (note: Note, { id, ...sent }: NoteBody) => isAsSent(inOrder(note), inOrder(sent))

/** A note that is written, changed or read. */
export function useNote() {
  const { ask } = useLatest()

  /** Nothing for a new note. */
  const stored = storage.get<OpenedNote>(EDITED_NOTE.key)
  const canEdit = isEditable(stored)
  const userId = String(getUserInfo()?.user?.userId)
  const customerId = ref('')
  let isSaved = false

  const draft = reactive<Omit<NoteDraft, 'atUsers' | 'atCustomerIds'>>({
    id: stored?.id ?? '',
    shorthandType: String(stored?.shorthandType ?? NOTE) as NoteType,
    title: stored?.title ?? '',
    remarks: stored?.remarks ?? '',
    fileIds: (stored?.fileIds ?? []).map(String),
  })
  const customers = shallowRef<Choosable[]>((stored?.atCustomerIds ?? []).map(id => ({ id, name: '' })))

  /** The mentioned colleagues. Undefined until those of a stored note are loaded: until then a save sends its mentions unchanged. */
  const colleagues = shallowRef<Colleague[] | undefined>(stored ? undefined : [])
  const mentions = computed(() => colleagues.value ?? stored?.atUsers ?? [])
  /** The ids of `colleagues` as loaded, to tell what the user has changed. The note itself may also mention logins that are out of use. */
  let asRead: string[] = []

  const { back, close, settle, write } = useUnsaved(() => [draft, customers.value.map(({ id }) => id), xor(colleagues.value?.map(({ id }) => id) ?? [], asRead)])

  function readColleagues() {
    return ask(() => findOperators(), (operators) => {
      colleagues.value = operators.flatMap((operator) => {
        const mention = stored?.atUsers?.find(({ userId }) => String(userId) === String(operator.userId))
        return mention ? [{ ...operator, isDone: mention.isDone }] : []
      })
      asRead = colleagues.value.map(({ id }) => id)
    })
  }

  /** The whole record of a chosen colleague is among those that the picker has `listed`, or was on the page before. */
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

  async function newestNotes() {
    const category = customerId.value ? undefined : ALL_NOTES
    const { records } = await getShorthands({ data: { customerId: customerId.value, keywords: '', isDone: false, category }, page: { current: 1, size: 20 } })
    return records ?? []
  }

  /** The newest notes when this one was begun. If its save gets no answer, an older note in the same words must not be taken for it. */
  let earlier: Promise<NoteRow[] | undefined>

  const adding = sentWithoutId(async (body: NoteBody) => {
    const known = await earlier
    const alike = known && (await newestNotes()).find(({ shorthandId, createBy, remarks }) =>
      String(createBy) === userId && remarks === body.remarks && !known.some(note => note.shorthandId === shorthandId))
    const note = alike && await getShorthandDetail(alike.shorthandId)
    return note && isStored(note, body) ? note : undefined
  })

  function changing(body: NoteBody) {
    return { record: body.id, send: () => saveShorthand(body), repeats: true, landed: storedAs(() => getShorthandDetail(body.id), note => isStored(note, body)) }
  }

  function save() {
    const body = noteBody({ ...draft, atUsers: mentions.value, atCustomerIds: customers.value.map(({ id }) => id) }, customerId.value)
    if (!body.remarks)
      return toast('没有内容')
    if (isSaved)
      return
    write<unknown, Note>({
      ...body.id ? changing(body) : adding(body, (note, id = '') => saveShorthand({ ...note, id })),
      done() {
        isSaved = true
        settle()
        close()
      },
      tells: [EDITED_NOTE.event],
      title: '保存中...',
    })
  }

  onLoad((query) => {
    customerId.value = query.customerId ?? ''
    if (stored)
      readColleagues()
    else
      earlier = quietly(newestNotes).catch(failure => void console.warn('notes', failure))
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
