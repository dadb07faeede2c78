import type { Ref } from 'vue'
import type { Line } from '@/api/bill'
import { ref } from 'vue'
import { toast } from '@/common/utils/toast'
import { useMask } from '@/composables/useMask'
import { useLineIds } from '../lines/useLineIds'

/** A row on the page. Its `key` tells it apart from the others, since new lines have no id yet. */
export type Shown<Row> = Row & {
  key: number
  /** Fields that show what is wrong with them: the user has moved on from them, or tried to confirm. */
  left: Set<string>
}

interface Rules<Row> {
  /** In the order in which they stand on the page. */
  fields: string[]
  objectionTo: (field: string, row: Row) => string
  /** The lines that go on the bill and have no id yet. */
  nameless: (rows: Row[]) => Line[]
}

/** The rows of a line editor: several lines of one goods, each checked field by field. */
export function useLineRows<Row extends object>({ fields, objectionTo, nameless }: Rules<Row>) {
  const ids = useLineIds()
  const { isBusy, attempt } = useMask()
  const rows = ref([]) as Ref<Shown<Row>[]>
  let made = 0

  function add(row: Row) {
    rows.value.push({ ...row, key: made++, left: new Set() })
  }

  function remove({ key }: Shown<Row>) {
    rows.value.splice(rows.value.findIndex(row => row.key === key), 1)
  }

  /** The first row with a mistake, and what it is. From now on, each of these rows shows all of its mistakes. */
  function firstObjection() {
    rows.value.forEach(({ left }) => fields.forEach(field => left.add(field)))
    for (const row of rows.value) {
      const text = fields.map(field => objectionTo(field, row)).find(Boolean)
      if (text)
        return { row, text }
    }
  }

  async function nameRows(): Promise<true> {
    const waiting = nameless(rows.value)
    const fresh = await ids.take(waiting.length)
    waiting.forEach((line, index) => line.id = fresh[index])
    return true
  }

  /** Passes the rows to `answer`. If one has a mistake, tells the user instead, and resolves with that row. */
  async function confirm(answer: (rows: Row[]) => void): Promise<Shown<Row> | undefined> {
    if (isBusy.value || !rows.value.length)
      return undefined
    const wrong = firstObjection()
    if (wrong) {
      toast(wrong.text)
      return wrong.row
    }
    // New lines need an id from the server. If it issues none, the page stays open with all that was typed.
    if (!nameless(rows.value).length || await attempt(nameRows))
      answer(rows.value)
  }

  return { rows, add, remove, confirm, objection: (row: Shown<Row>, field: string) => row.left.has(field) ? objectionTo(field, row) : '' }
}
