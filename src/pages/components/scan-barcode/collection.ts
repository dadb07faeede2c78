const MOST_CODES = 200

/** Why a code doesn't join those already scanned; nothing when it does. */
export function refuse(code: string, scanned: string[]): string | undefined {
  if (scanned.includes(code))
    return '重复扫码'
  if (scanned.length >= MOST_CODES)
    return '已达上限，已扫码数量不变'
}
