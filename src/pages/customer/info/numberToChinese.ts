const DIGITS = '零一二三四五六七八九'
const PLACES = ['', '十', '百', '千', '万', '亿']

/** 11 is 一十一, 101 is 一百零一. */
export function numberToChinese(number: number): string {
  return [...String(number)].reverse().reduce((text, digit, place) => {
    if (digit !== '0')
      return DIGITS[Number(digit)] + PLACES[place] + text
    return text && !text.startsWith(DIGITS[0]) ? DIGITS[0] + text : text
  }, '')
}
