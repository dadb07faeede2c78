import type { Browser } from '@playwright/test'
import type { WebView } from './web-view'
import { BARS, SCREEN } from './device'

const LAYER = 'position:absolute;left:0;width:100%;box-sizing:border-box'
const BAR = `${LAYER};background:#fff;text-align:center`

async function draw(view: WebView): Promise<string> {
  await view.ready()
  const { top, height } = view.box
  const { titleNView, background = '#fff' } = view.style
  const picture = await view.page.screenshot({ omitBackground: true })
  const layers = [`<img style="${LAYER};top:${top}px;height:${height}px;background:${background}" src="data:image/png;base64,${picture.toString('base64')}">`]
  if (titleNView)
    layers.push(`<div style="${BAR};top:0;padding-top:${BARS.status}px;line-height:${BARS.title}px">${titleNView.titleText ?? ''}</div>`)
  if (view.isTab)
    layers.push(`<div style="${BAR};bottom:0;line-height:${BARS.tabs}px;color:#999">native tab bar</div>`)
  return layers.join('')
}

/** The screen as a whole: see-through pages lie over the one below, and native bars are sketched. */
export async function saveScreen(browser: Browser, inSight: WebView[], path: string): Promise<void> {
  const lowest = inSight.map(({ style }) => style.background !== 'transparent').lastIndexOf(true)
  const layers = await Promise.all(inSight.slice(Math.max(lowest, 0)).map(draw))
  const canvas = await browser.newPage({ viewport: { width: SCREEN.width, height: SCREEN.height }, deviceScaleFactor: 1, isMobile: false })
  await canvas.setContent(`<body style="margin:0">${layers.join('')}`)
  await canvas.screenshot({ path })
  await canvas.close()
}
