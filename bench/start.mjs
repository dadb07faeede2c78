/** In the page: waits until so many elements are there. */
function untilThere([selector, count]) {
  return new Promise((resolve) => {
    const look = () => document.querySelectorAll(selector).length >= count
      ? resolve(performance.now())
      : requestAnimationFrame(look)
    look()
  })
}

async function start(bench, project, path, sign) {
  // Watched from the first moment: the browser calls a page loaded when its last picture is there.
  const page = await bench.open(project, path, undefined, 'commit')
  const time = await page.evaluate(untilThere, sign)
  const loaded = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name, initiatorType }) => ({ name, initiatorType })))
  const scripts = loaded.map(({ name }) => name).filter(name => name.endsWith('.js'))
  // Not every browser tells the sizes of what it has loaded.
  const sizes = await page.evaluate(scripts => Promise.all(scripts.map(async script => (await (await fetch(script)).blob()).size)), scripts)
  await page.context().close()
  return {
    time,
    requests: loaded.filter(({ initiatorType }) => initiatorType === 'xmlhttprequest').length,
    scripts: sizes.reduce((sum, size) => sum + size, 0) / 1024,
  }
}

/** The home tab with the figures of its sale board, and an empty page that waits for as many answers. */
export async function startSides(bench, figure) {
  const home = () => start(bench, 'app', '', ['.figure .decimals', 4])
  const { requests } = await home()
  return {
    app: async () => (await home())[figure],
    plain: async () => (await start(bench, 'plain', `pages/first?requests=${requests}`, ['.usable', 1]))[figure],
  }
}
