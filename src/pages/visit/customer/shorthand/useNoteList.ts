import type { NoteRow } from '@/api/visit'
import { deleteShorthand, getShorthandDetail, getShorthands, updateShorthandStatus } from '@/api/visit'
import { getUserInfo } from '@/common/utils/auth'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { holdTaps } from '@/common/utils/taps'
import { useListPage } from '@/composables/useListPage'
import { useMask } from '@/composables/useMask'
import { usePageResult } from '@/composables/usePageResult'
import { useWayOut } from '@/composables/useWayOut'
import { untilShortPage } from '../../paging'
import { EDITED_NOTE, isOnlyViewed, NOTE } from './notes'

/** The user's notes, or those about one customer, and what can be done with each. */
export function useNoteList() {
  const { attempt, succeeds, isBusy } = useMask()
  const { expect } = usePageResult()
  const { isClosed } = useWayOut()
  const userId = getUserInfo()?.user?.userId

  const list = useListPage({
    filter: ({ customerId = '' }) => ({ customerId, keywords: '', isDone: false, category: customerId ? undefined : '10' }),
    size: 30,
    load: async (data, page) => untilShortPage(await getShorthands({ data, page }), page),
  })

  /** No row stays under a tab or a chip that it doesn't belong to. */
  function show(changed: Partial<typeof list.filter.value> = {}) {
    list.clear()
    return list.search(changed)
  }

  function openEditor() {
    expect(EDITED_NOTE.event, () => show())
    navigateTo(`/pages/visit/customer/shorthand/edit?customerId=${list.filter.value.customerId}`)
  }

  function add() {
    storage.remove(EDITED_NOTE.key)
    openEditor()
  }

  async function open({ shorthandId }: NoteRow) {
    const note = !isBusy.value && await attempt(() => getShorthandDetail(shorthandId))
    if (!note || isClosed())
      return
    storage.set(EDITED_NOTE.key, { ...note, isView: isOnlyViewed(note, { ...list.filter.value, userId }) })
    openEditor()
  }

  async function tick({ id, isDone }: NoteRow) {
    if (isBusy.value || !await succeeds(() => updateShorthandStatus({ shorthandId: id, status: !isDone }), '加载中...'))
      return
    holdTaps()
    list.rows.value = list.rows.value.filter(row => row.id !== id)
    // On the server the later notes have moved up: the next page would skip one.
    if (list.state.value === 'more')
      list.refresh()
  }

  async function remove({ shorthandId, shorthandType }: NoteRow) {
    const isWanted = await askUser({ title: '系统提示', content: `确定要删除该${String(shorthandType) === NOTE ? '速记' : '发文'}吗？` })
    if (isWanted && await succeeds(() => deleteShorthand(shorthandId), '加载中...'))
      show()
  }

  return { ...list, show, add, open, tick, remove, isOwn: ({ createBy }: NoteRow) => createBy === userId }
}
