const LINES = 300

/** Answers the bill with many lines, by repeating those that it has. */
async function manyLines(route) {
  const answer = await (await route.fetch()).json()
  const { billDetail } = answer.result
  answer.result.billDetail = Array.from({ length: LINES }, (_, index) => {
    const line = billDetail[index % billDetail.length]
    return { ...line, id: `${line.id}${index}`, parentId: '' }
  })
  await route.fulfill({ json: answer })
}

/** A saved bill in the list, not a placeholder for one. Opened, it has 300 lines. */
export async function findBill(bench) {
  const page = await bench.open('app', 'pages/sale/list/list')
  await page.route('**/bill/sale/detail/byid**', manyLines)
  const bill = page.locator('.swipe-rows .card').filter({ hasText: '已保存' }).filter({ hasText: 'XS' }).first()
  await bill.waitFor()
  return bill
}
