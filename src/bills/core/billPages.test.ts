import { expect, it } from 'vitest'
import { getBillCatById } from '@/common/config/bills'
import registry from '@/pages.json'
import { BILL_PAGES } from './billPages'

it.each(Object.entries(BILL_PAGES))('the bills of category %s have their page', (catId, address) => {
  const { pages } = registry as { pages: { path: string }[] }
  expect(getBillCatById(Number(catId))?.baseUrl).not.toBeUndefined()
  expect(pages.map(({ path }) => `/${path}`)).toContain(address?.split('?')[0])
})
