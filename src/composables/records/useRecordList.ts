import type { ListPage } from '../useListPage'
import type { Panel } from './panels'
import type { PlainNews } from '@/common/utils/news'
import type { Finding, Page } from '@/common/utils/request'
import { computed, proxyRefs } from 'vue'
import { escapeHtml } from '@/common/utils/html'
import { hasPermission } from '@/common/utils/permission'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useListPage } from '../useListPage'
import { useNews } from '../useNews'
import { useWrite } from '../useWrite'

interface Removal<Row> {
  question: (row: Row) => string
  /** The first entry of the answer tells whether the record has gone, and in which words. */
  send: (row: Row) => Promise<Finding[] | null>
  /** Text of the loading mask. */
  doing?: string
  /** In place of the server's words. */
  done?: string
  /** In place of a toast. */
  refused?: (text: string) => void
  /** Events of other lists that count the record. */
  tells?: PlainNews[]
}

/** What a swipe offers: a step of the page's own, or taking the record off the list. */
type RowAction<Row> = {
  text: string
  color?: string
  right?: string
  isOffered?: (row: Row) => boolean
} & ({ run: (row: Row) => unknown } | { removes: Removal<Row> })

interface RecordList<Row, Filter> extends ListPage<Row, Filter> {
  /** Text in the empty search box. */
  placeholder: string
  scans?: boolean
  /** Typed words count without the search key, from the next load on. */
  takesTyped?: boolean
  /** Told when a record has been added or changed: the list begins again at its top. */
  restartEvents?: PlainNews[]
  /** HTML. */
  help?: string
  /** The button for a new record: a plus, or the word `text`. */
  add?: { right: string, text?: string, run: () => unknown }
  panels?: Panel<Filter>[]
  actions?: RowAction<Row>[]
  open: (row: Row) => unknown
  /** The line at the bottom; `total` is how many records the server has found. */
  foot?: (total: number | string) => string
  /** A dummy record: the skeleton is drawn from its shape. */
  sample: Partial<Row>
  /** In px, roughly. */
  rowHeight: number
}

const DANGER = 'var(--danger)'
const PLACEHOLDERS = 6
const UNKNOWN = '--'

const REMOVED: Finding = { handleFlag: true, handleMsg: '删除成功' }

/** A page that lists master records: searched, narrowed down in panels, and acted on by a swipe. */
export function useRecordList<Row extends { id: string }, Filter extends { keywords: string }>(list: RecordList<Row, Filter>) {
  const page = useListPage<Row, Filter, Page<Row>>({ cleared: () => list.filter({}), ...list })
  const { write, isBusy } = useWrite()
  const placeholders = Array.from({ length: PLACEHOLDERS }, () => ({ ...list.sample }) as Row)

  const restart = () => page.search()
  for (const event of list.restartEvents ?? []) {
    useNews(event, restart)
  }

  function type(keywords: string) {
    page.typed.value = keywords
    if (list.takesTyped && keywords !== page.filter.value.keywords)
      page.change({ keywords } as Partial<Filter>)
  }

  async function remove(row: Row, { question, send, doing, done, refused, tells }: Removal<Row>) {
    if (isBusy.value || !await askUser({ title: '提示', content: escapeHtml(question(row)), maskClick: false }))
      return
    const hasGone = page.departureOf(({ id }) => id === row.id)
    await write<Finding>({
      record: row.id,
      send: async () => (await send(row))?.[0] ?? {},
      landed: async () => await hasGone() ? REMOVED : undefined,
      done({ handleFlag, handleMsg = '' }) {
        if (!handleFlag)
          return refused ? refused(handleMsg) : toast(handleMsg)
        uni.showToast({ title: done ?? handleMsg, icon: 'success', mask: true })
        drop(row)
      },
      tells,
      title: doing,
    })
  }

  function drop({ id }: Row) {
    page.rows.value = page.rows.value.filter(row => row.id !== id)
    page.total.value = Math.max(0, Number(page.total.value) - 1)
    // The records behind it have moved up: the next page would skip one.
    if (page.state.value !== 'noMore')
      page.refresh()
  }

  function actionsOf(row: Row) {
    return (list.actions ?? [])
      .filter(({ right, isOffered }) => (!right || hasPermission(right)) && (!isOffered || isOffered(row)))
      .map(action => 'removes' in action ? { color: DANGER, ...action } : action)
  }

  return proxyRefs({
    ...page,
    shown: computed(() => page.isSkeleton.value ? placeholders : page.rows.value),
    foot: computed(() => {
      const total = page.isSearching.value ? UNKNOWN : page.total.value ?? UNKNOWN
      return list.foot?.(total) ?? `共 ${total} 条`
    }),
    placeholder: list.placeholder,
    scans: list.scans,
    help: list.help,
    rowHeight: list.rowHeight,
    panels: list.panels ?? [],
    hasFilterPage: Boolean(list.filterPage),
    add: list.add && hasPermission(list.add.right) ? list.add : undefined,
    type,
    open: list.open,
    actionsOf,
    act: (row: Row, action: RowAction<Row>) => 'removes' in action ? remove(row, action.removes) : action.run(row),
  })
}

export type RecordListPage<Row extends { id: string }, Filter extends { keywords: string }> = ReturnType<typeof useRecordList<Row, Filter>>
