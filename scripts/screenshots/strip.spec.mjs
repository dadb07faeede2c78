import { writeFileSync } from 'node:fs'
import { logIn, settled, test, text, top } from '../../tests/support/app'
import { key } from '../../tests/support/sale'
import { toPng } from '../icons/raster.mjs'

const FILE = 'docs/pages.png'
const GAP = 24
const CORNER = 20
/** Pixels of the strip for each CSS pixel of the phone. */
const SHARPNESS = 1.25
/** Longer than any animation. */
const REST = 1500

const shots = []

async function shoot(page) {
  await settled(page)
  await page.waitForTimeout(REST)
  shots.push(await page.screenshot({ style: '.showcase { display: none !important }' }))
}

function strip({ width, height }) {
  const frames = shots.map((shot, index) => `
    <g transform="translate(${1 + index * (width + GAP)} 1)">
      <image width="${width}" height="${height}" clip-path="url(#screen)" href="data:image/png;base64,${shot.toString('base64')}"/>
      <use href="#edge" fill="none" stroke="#ABB7CC" stroke-width="2"/>
    </g>`)
  const whole = shots.length * (width + GAP) - GAP + 2
  return toPng(`
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${whole} ${height + 2}">
      <clipPath id="screen"><rect id="edge" width="${width}" height="${height}" rx="${CORNER}"/></clipPath>
      ${frames.join('')}
    </svg>`, Math.round(whole * SHARPNESS))
}

test.use({ permissions: ['geolocation'], geolocation: { latitude: 28.1975, longitude: 112.977 } })

// From left to right. After a failure the rest is skipped, and the old strip stays.
test.describe.configure({ mode: 'serial' })

test('the home tab', async ({ page }) => {
  await logIn(page)
  await settled(page)
  // The board shows other figures every three seconds. Right after a change there is time for the screenshot.
  await text(page, '本月数据').waitFor()
  await text(page, '今日数据').waitFor()
  await shoot(page)
})

test('a salesman\'s route', async ({ page }) => {
  await logIn(page, '吴桂兰')
  await page.goto('/#/pages/visit/customer/list')
  await shoot(page)
})

test('the goods of a sale', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await text(page, '学府食堂').tap()
  await top(page).locator('.goods-row').getByRole('textbox').nth(1).tap()
  await key(page, '5').tap()
  await shoot(page)
})

test('a driver\'s trip', async ({ page }) => {
  await logIn(page, '沈磊')
  await page.goto('/#/pages/delivery/myList/myList')
  await top(page).getByText('上午十点前送到').tap()
  await shoot(page)
})

test('the dashboard', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/report/dashboard/index')
  await text(page, '本月').first().tap()
  await shoot(page)
})

test(FILE, ({ viewport }) => writeFileSync(FILE, strip(viewport)))
