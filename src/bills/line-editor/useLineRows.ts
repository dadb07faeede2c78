import type { Ref } from 'vue'
import type { Line } from '@/api/bill'
import { ref } from 'vue'
import { toast } from '@/common/utils/toast'
import { useMask } from '@/composables/useMask'
import { useLineIds } from '../lines/useLineIds'

/** A row on the page: new lines have no id to tell them apart. */
export type Shown<Row> = Row & {
  key: number
  /** Fields whose objection is shown: those that the user has left. */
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

  /** The first field that keeps the lines from being taken over. From now on all objections show. */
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

  /** Hands the rows over, or tells what is wrong and answers with that row. */
  async function confirm(answer: (rows: Row[]) => void): Promise<Shown<Row> | undefined> {
    if (isBusy.value || !rows.value.length)
      return undefined
    const wrong = firstObjection()
    if (wrong) {
      toast(wrong.text)
      return wrong.row
    }
    // What was typed stays here until the server has issued ids for it.
    if (!nameless(rows.value).length || await attempt(nameRows))
      answer(rows.value)
  }

  return { rows, add, remove, confirm, objection: (row: Shown<Row>, field: string) => row.left.has(field) ? objectionTo(field, row) : '' }
}
