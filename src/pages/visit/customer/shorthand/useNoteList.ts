import type { NoteRow } from '@/api/visit'
import { deleteShorthand, getShorthandDetail, getShorthands, updateShorthandStatus } from '@/api/visit'
import { getUserInfo } from '@/common/utils/auth'
import { navigateTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { holdTaps } from '@/common/utils/taps'
import { useListPage } from '@/composables/useListPage'
import { useNews } from '@/composables/useNews'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { untilShortPage } from '../../paging'
import { ALL_NOTES, EDITED_NOTE, isOnlyViewed, NOTE } from './notes'

/** The user's notes, or those about one customer, and what can be done with each. */
export function useNoteList() {
  const { attempt, write, isBusy } = useWrite()
  const { isClosed } = useWayOut()
  const userId = String(getUserInfo()?.user?.userId)

  const list = useListPage({
    filter: ({ customerId = '' }) => ({ customerId, keywords: '', isDone: false, category: customerId ? undefined : ALL_NOTES }),
    size: 30,
    load: async (data, page) => untilShortPage(await getShorthands({ data, page }), page),
  })

  /** The old rows go at once: they may not belong to the new tab or category. */
  function show(changed: Partial<typeof list.filter.value> = {}) {
    list.clear()
    return list.search({ keywords: list.typed.value, ...changed })
  }

  useNews(EDITED_NOTE.event, () => show())

  function openEditor() {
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

  /** Ticked or deleted, the note leaves this list. */
  function takeOff({ id }: NoteRow, send: () => Promise<unknown>, done: () => void) {
    const hasGone = list.departureOf(row => row.id === id)
    return write<unknown>({
      record: id,
      send,
      landed: async () => await hasGone() || undefined,
      done,
      title: '加载中...',
    })
  }

  function tick(note: NoteRow) {
    const { id, isDone } = note
    return takeOff(note, () => updateShorthandStatus({ shorthandId: id, status: !isDone }), () => {
      holdTaps()
      list.rows.value = list.rows.value.filter(row => row.id !== id)
      // On the server the later notes have moved up: the next page would skip one.
      if (list.state.value === 'more')
        list.refresh()
    })
  }

  async function remove(note: NoteRow) {
    const { shorthandId, shorthandType } = note
    const isWanted = await askUser({ title: '系统提示', content: `确定要删除该${String(shorthandType) === NOTE ? '速记' : '发文'}吗？` })
    if (isWanted)
      await takeOff(note, () => deleteShorthand(shorthandId), () => show())
  }

  return { ...list, show, add, open, tick, remove, isOwn: ({ createBy }: NoteRow) => String(createBy) === userId }
}
