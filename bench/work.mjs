const PRESSES = 20
const STEPS = 20
/** In px: a fast flick moves a list so far from one frame to the next. */
const STEP = 200

/** Measures how many milliseconds the page works while something is done to it. */
async function watchWork(page) {
  const browser = await page.context().newCDPSession(page)
  // The page's own processor time: what else the machine does leaves it alone.
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' })
  const busy = async () => {
    const { metrics } = await browser.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
  }
  return {
    async during(act) {
      const before = await busy()
      await act()
      return await busy() - before
    },
    stop: () => browser.detach(),
  }
}

const frame = page => page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))))

/** Milliseconds of work for one press of a key or a finger. Elapsed time would be mostly the wait for the next frame. */
export async function work(page, press, presses = PRESSES) {
  const watch = await watchWork(page)
  const time = await watch.during(async () => {
    for (let count = 0; count < presses; count++) {
      await press(count)
      await frame(page)
    }
  })
  await watch.stop()
  return time / presses
}

/** Milliseconds of work for the worst frame while the page is scrolled on. */
export async function worstFrame(page) {
  const watch = await watchWork(page)
  const times = []
  for (let step = 0; step < STEPS; step++) {
    times.push(await watch.during(async () => {
      await page.evaluate(step => scrollBy(0, step), STEP)
      await frame(page)
    }))
  }
  await watch.stop()
  return Math.max(...times)
}
