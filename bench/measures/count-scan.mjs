export const name = 'A scan into a count of 500 lines, against one into an empty count'
export const unit = 'ms'

const LINES = 500

/** From the Enter of a code until its line is counted and drawn. */
function timeOfScan(page, code) {
  return page.locator('.entry input').evaluate((box, typed) => new Promise((resolve) => {
    const sums = document.querySelector('.sums')
    box.value = typed
    box.dispatchEvent(new Event('input', { bubbles: true }))
    setTimeout(() => {
      const start = performance.now()
      new MutationObserver((_, watcher) => {
        watcher.disconnect()
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)))
      }).observe(sums, { childList: true, characterData: true, subtree: true })
      box.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter', bubbles: true }))
    }, 200)
  }), code)
}

/** A saved count of so many lines, into which goods are scanned that it doesn't hold yet. */
async function counting(bench, count) {
  const page = await bench.open('app', 'pages/mine/about')
  const listed = page.waitForResponse('**/bill/inventory/list/page**')
  await page.evaluate(() => location.hash = '/pages/inventoryCheck/list/index')
  const { id } = (await (await listed).json()).result.records.find(({ billState }) => billState === 0)

  let model
  let scans = 0
  const lineOf = goodsId => ({ ...model, id: goodsId, goodsId })
  await page.route('**/bill/inventory/detail/byid**', async (route) => {
    const answer = await (await route.fetch()).json()
    model = answer.result.billDetail[0]
    const billDetail = Array.from({ length: count }, (_, index) => lineOf(`counted${index}`))
    await route.fulfill({ json: { ...answer, result: { ...answer.result, isAll: false, billDetail } } })
  })
  await page.route('**/goods/price/mgnt/listPage**', route => route.fulfill({ json: { success: true, result: { records: [{ id: 'any', unitType: 0 }], total: 1 } } }))
  await page.route('**/goods/auto/complete**', route => route.fulfill({ json: { success: true, result: [lineOf(`scanned${++scans}`)] } }))
  await page.evaluate(bill => location.hash = `/pages/inventoryCheck/add/index?id=${bill}`, id)
  await page.locator('.entry input').waitFor()

  return async () => {
    // About as long as a user needs to reach the next goods. Meanwhile the app saves the count on the phone.
    await page.waitForTimeout(800)
    return timeOfScan(page, '6900000000001')
  }
}

export async function sides(bench) {
  return { app: await counting(bench, LINES), plain: await counting(bench, 0) }
}
