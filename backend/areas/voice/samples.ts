/** What the stand-in "hears" in a recording that lasts less than so many seconds. */
export const SENTENCES: [seconds: number, words: string[]][] = [
  [0.6, ['，']],
  [2.5, ['橙汁', '三', '箱']],
  [4.5, ['啤酒', '，', '十二', '箱']],
  [6.5, ['赠送', '退货', '绿茶', '两', '瓶']],
  [8.5, ['大米', '五', '件']],
  [Infinity, ['今天', '天气', '不错']],
]
