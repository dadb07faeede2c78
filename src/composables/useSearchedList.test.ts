import type { Page } from '@/common/utils/request'
import { expect, it } from 'vitest'
import { useSearchedList } from './useSearchedList'

Object.assign(uni, { pageScrollTo() {} })

const settled = () => new Promise(resolve => setTimeout(resolve))

interface Answer extends Page<string> {
  sum: number
}

it('keeps to what was searched for, and to the sums of the latest search', async () => {
  const asked: { text: string, current: number, answer: (sum: number) => void }[] = []
  let typed = '橙汁'
  const list = useSearchedList<string, { text: string }, Answer>({
    ask: () => ({ text: typed }),
    load: ({ text }, { current }) => new Promise(resolve =>
      asked.push({ text, current, answer: sum => resolve({ records: [text], total: 50, pages: 3, sum }) })),
  })
  list.search()
  asked[0].answer(1)
  await settled()

  typed = '苹果'
  list.next()
  expect(asked[1]).toMatchObject({ text: '橙汁', current: 2 })
  expect(list.isSearching.value).toBe(false)

  list.search()
  expect(list.isSearching.value).toBe(true)
  asked[2].answer(3)
  await settled()
  asked[1].answer(2)
  await settled()
  expect(list.rows.value).toEqual(['苹果'])
  expect(list.answer.value?.sum).toBe(3)
})
