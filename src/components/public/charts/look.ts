import type { EChartsCoreOption } from 'echarts/core'
import { calc } from '@/common/utils/calc'

export type ChartOption = EChartsCoreOption

export const PALETTE = ['#1890FF', '#91CB74', '#FAC858', '#EE6666', '#73C0DE', '#3CA272', '#FC8452', '#9A60B4', '#ea7ccc']

export const LABEL = { color: '#8896B0', fontSize: 12 }
export const GRID_LINE = '#DEE4ED'

/** Drawn as text: the names in it are the server's, and must never count as HTML. */
export const TOOLTIP = { renderMode: 'richText', confine: true, textStyle: { color: '#182948', fontSize: 12 } }

const VISIBLE = 4

/** Shows the last categories; a swipe sideways brings the others, and one upwards scrolls the page. */
export function lastOf(count: number) {
  return [{
    type: 'inside',
    zoomLock: true,
    preventDefaultMouseMove: false,
    startValue: Math.max(0, count - VISIBLE),
    endValue: count - 1,
  }]
}

export function categoryAxis(labels: unknown[]) {
  return { type: 'category', data: labels, axisLabel: LABEL, axisTick: { show: false }, axisLine: { lineStyle: { color: GRID_LINE } } }
}

/** A colour "#RRGGBB", see-through. A phone's canvas doesn't know the form with eight digits. */
export function faded(colour: string, opacity: number): string {
  const [red, green, blue] = [1, 3, 5].map(at => Number.parseInt(colour.slice(at, at + 2), 16))
  return `rgba(${red},${green},${blue},${opacity})`
}

/** From the top down. */
export function gradient(...colours: string[]) {
  const colorStops = colours.map((color, index) => ({ color, offset: index / (colours.length - 1) }))
  return { type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops }
}

/** An amount short enough for an axis: 800, 1.2万, 35万. */
export function shortMoney(amount: number): string {
  return Math.abs(amount) < 10000 ? String(amount) : `${calc(amount).div(10000).toFixedNum(1)}万`
}
