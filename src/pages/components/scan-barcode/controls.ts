import type { Box, Control } from '@/platform/scanner'

interface ScanState {
  isContinuous: boolean
  /** Codes collected so far. */
  count: number
  isLit: boolean
  isBroken: boolean
}

interface Screen {
  isIOS: boolean
  statusBarHeight: number
}

const WHITE = '#FFFFFF'
const FULL: Box = { top: '0px', left: '0px', width: '100%', height: '100%' }

/** Where the counter's text starts, so that it stays in its place while the number grows. */
function counterLeft(count: number): string {
  if (count < 10)
    return '38px'
  return count < 100 ? '42px' : '47px'
}

/** What the scanner shows over its camera. */
export function scanControls({ isContinuous, count, isLit, isBroken }: ScanState, { isIOS, statusBarHeight }: Screen): Control[] {
  const end: Control = {
    id: 'end',
    box: { top: isIOS ? '70%' : '80%', left: '22.13333%', width: '56%', height: '45px' },
    frame: { color: WHITE, borderColor: WHITE, radius: '4px' },
    texts: [{ text: '结束扫码', color: '#303133', size: '16px', box: { ...FULL, left: '10%', width: '80%' } }],
  }
  const torch: Control = {
    id: 'torch',
    box: { top: isIOS ? '80%' : '90%', left: '40%', width: '20%', height: '10%' },
    picture: { src: `/static/img/scan/torch${isLit ? '_on' : ''}.png`, box: { top: '15%', left: '36%', width: '28%', height: '30%' } },
    texts: [{ text: isLit ? '关闭照明' : '打开照明', color: WHITE, size: '12px', box: { ...FULL, top: '50%', height: '30%' } }],
  }
  const counter: Control = {
    id: 'counter',
    box: { top: `${statusBarHeight}px`, left: '0px', width: '100%', height: '45px' },
    frame: { color: '#FCFEE7', borderColor: WHITE, radius: '0px' },
    picture: { src: '/static/img/scan/check.png', box: { top: '13px', left: '20px', width: '18px', height: '18px' } },
    texts: [{ text: `已扫描(${count})`, color: '#52C41A', size: '16px', box: { ...FULL, left: counterLeft(count), width: '85px' } }],
  }
  const hints: Control = {
    id: 'hints',
    box: { top: `${statusBarHeight + 50}px`, left: '0px', width: '100%', height: '150px' },
    texts: ['将二维码放在框内，即可自动扫描', '可连续扫描单据（单次最高200）', '完成后结束扫描查看结果']
      .map((text, line) => ({ text, color: WHITE, size: '18px', box: { ...FULL, top: `${line * 25}px` } })),
  }
  const failure: Control = {
    id: 'failure',
    box: { top: '40%', left: '0px', width: '100%', height: '60px' },
    texts: [{ text: '无法使用摄像头，请检查权限后重试', color: WHITE, size: '16px', box: FULL }],
  }
  return [
    end,
    torch,
    ...isContinuous ? [counter, hints] : [],
    ...isBroken ? [failure] : [],
  ]
}
