import type { NoteDraft, OpenedNote } from './notes'
import type { Operator } from '@/api/operator'
import type { NoteType } from '@/api/visit'
import type { Choosable } from '@/composables/selector/params'
import { computed, onBeforeUnmount, reactive, ref, shallowRef } from 'vue'
import { getOpratorList } from '@/api/operator'
import { saveShorthand } from '@/api/visit'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useSelection } from '@/composables/selector/useSelection'
import { useHandOver } from '@/composables/useHandOver'
import { useLatest } from '@/composables/useLatest'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { ATTACHMENTS, EDITED_NOTE, isEditable, NOTE, noteBody } from './notes'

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
  const { succeeds, isBusy } = useMask()
  const { back } = useWayOut()

  /** Nothing for a new note. */
  const stored = storage.get<OpenedNote>(EDITED_NOTE.key)
  const canEdit = isEditable(stored)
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

  async function save() {
    const body = noteBody({ ...draft, atUsers: mentions.value, atCustomerIds: customers.value.map(({ id }) => id) }, customerId.value)
    if (!body.remarks)
      return toast('没有内容')
    if (isBusy.value || isSaved)
      return
    isSaved = await succeeds(() => saveShorthand(body), '保存中...')
    if (isSaved)
      back()
  }

  onLoad((query) => {
    customerId.value = query.customerId ?? ''
    if (stored)
      readColleagues()
  })
  onBeforeUnmount(() => {
    storage.remove(EDITED_NOTE.key)
    if (isSaved)
      uni.$emit(EDITED_NOTE.event, true)
  })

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
