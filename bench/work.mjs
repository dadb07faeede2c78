const PRESSES = 20

/** Milliseconds of work for one press of a key or a finger. Waiting for the next frame would hide the difference. */
export async function work(page, press) {
  const browser = await page.context().newCDPSession(page)
  // The page's own processor time: what else the machine does leaves it alone.
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' })
  const busy = async () => {
    const { metrics } = await browser.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
  const before = await busy()
  for (let count = 0; count < PRESSES; count++) {
    await press(count)
    await page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))))
  }
  const time = (await busy() - before) / PRESSES
  await browser.detach()
  return time
}
