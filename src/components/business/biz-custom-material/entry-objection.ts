import type { EntrySchema } from '@/api/customMaterial'

function isOutside(value: number, least = -Infinity, most = Infinity): boolean {
  return value < least || value > most
}

/** Why a text can't be an entry of its list; empty when it can. */
export function entryObjection(text: string, schema?: EntrySchema): string {
  if (!text)
    return '请输入'
  if (schema?.type === 'string') {
    const { minLength, maxLength } = schema
    return isOutside([...text].length, minLength, maxLength) ? `输入长度为${range(minLength, maxLength)}之间` : ''
  }
  if (schema?.type === 'number') {
    const { precision = Infinity, minimum, maximum } = schema
    if (Number.isNaN(Number(text)))
      return '请输入数字'
    if ((text.split('.')[1] ?? '').length > precision)
      return `输入${precision}位小数`
    return isOutside(Number(text), minimum, maximum) ? `输入范围为${range(minimum, maximum)}之间` : ''
  }
  return ''
}

function range(least: number | '' = '', most: number | '' = ''): string {
  return `${least}-${most}`
}
