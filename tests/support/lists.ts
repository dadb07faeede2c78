import type { Page } from '@playwright/test'
import { settled, top } from './app'

export async function searchList(page: Page, words: string) {
  const box = top(page).locator('.pub-search input').first()
  await box.fill(words)
  await box.press('Enter')
  await settled(page)
}

interface Answer { result: { records: { id: string, goodsId?: string }[], total: number } }

/** The same answer, but with `count` records: its own are repeated, under new ids. */
export function many(answer: Answer, count: number): Answer {
  const { records } = answer.result
  const repeated = Array.from({ length: count }, (_, index) => {
    const record = records[index % records.length]
    return { ...record, id: `${record.id}-${index}`, goodsId: `${record.goodsId}-${index}` }
  })
  return { ...answer, result: { ...answer.result, records: repeated, total: count } }
}
