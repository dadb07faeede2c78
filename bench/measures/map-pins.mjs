import { join } from 'node:path'
import { root } from '../../scripts/setup.mjs'
import { work } from '../work.mjs'

export const name = 'Drawing 500 customers, against the map library alone'
export const unit = 'ms'

const PINS = 500
const TOWN = { latitude: 28.1975, longitude: 112.977 }
const LIBRARY = join(root, 'node_modules/leaflet/dist/leaflet')

/** Each round has other names: a pin that stays would not be drawn anew. */
function customers(round) {
  return Array.from({ length: PINS }, (_, index) => ({
    name: `客户${round}-${index}`,
    latitude: 28.17 + Math.floor(index / 25) * 0.0025,
    longitude: 112.96 + index % 25 * 0.002,
  }))
}

/** In the page: the same pictures and labels, from a request like the app's. */
function drawPlainly({ latitude, longitude }) {
  const { L } = window
  const map = L.map('map').setView([latitude, longitude], 14)
  const pins = L.layerGroup().addTo(map)
  window.draw = async () => {
    const { result } = await (await fetch('/customer/map/list/query')).json()
    pins.clearLayers()
    for (const { name, latitude, longitude } of result) {
      const html = `<img src="/static/img/map/cusPosition@3x.png" width="24" height="30"><span style="background: #fff; white-space: nowrap">${name}</span>`
      L.marker([latitude, longitude], { icon: L.divIcon({ html, className: '' }), interactive: false, keyboard: false }).addTo(pins)
    }
  }
}

async function answering(page) {
  let round = 0
  await page.route('**/customer/map/list/query*', route => route.fulfill({ json: { success: true, result: customers(++round) } }))
  return async (ask) => {
    const wanted = `客户${round + 1}-0`
    await ask()
    await page.waitForFunction(text => document.querySelector('.leaflet-marker-pane')?.textContent.includes(text), wanted, { polling: 100 })
  }
}

export async function sides(bench) {
  const app = await bench.open('app', 'pages/mine/about')
  await app.context().grantPermissions(['geolocation'])
  await app.context().setGeolocation(TOWN)
  const drawInApp = await answering(app)
  await drawInApp(() => app.goto(app.url().replace(/#.*/, '#/pages/visit/map/customerMap/customerMap')))

  const plain = await app.context().newPage()
  await plain.route('**/plain-map', route => route.fulfill({ contentType: 'text/html', body: '<meta name="viewport" content="width=device-width"><div id="map" style="height: 750px"></div>' }))
  await plain.goto(new URL('/plain-map', app.url()).href)
  await plain.addStyleTag({ path: `${LIBRARY}.css` })
  await plain.addScriptTag({ path: `${LIBRARY}.js` })
  await plain.evaluate(drawPlainly, TOWN)
  const drawAlone = await answering(plain)

  return {
    async app() {
      // For a moment after an Enter, the search box ignores another one with the same text.
      await app.waitForTimeout(300)
      return work(app, () => drawInApp(() => app.locator('.pub-search input').press('Enter')), 1)
    },
    plain: () => work(plain, () => drawAlone(() => plain.evaluate('draw()')), 1),
  }
}
