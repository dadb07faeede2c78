import type { FetchedFile } from '@/platform/share'
import { shareable } from '@/platform/browser'
import { fetchFile } from '@/platform/share'
import { endpoint, getHttpHeaders } from './request'

export { delay } from 'es-toolkit'

/** Lists and records are written as JSON; what is undefined is left out. */
export function getQuery(record: object): string {
  return Object.entries(record)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : value)}`)
    .join('&')
}

/** An address on the print server. */
export function getPrintStartUrl(path: string, record: object): string {
  return `${endpoint('printUrl')}${path}?${getQuery(record)}`
}

/** Fetches a page that the print server renders. */
export function downloadFile(path: string, record: object): Promise<FetchedFile> {
  return fetchFile(getPrintStartUrl(path, record), 'print.html', {})
}

interface Upload {
  /** Below the back end's base address, without a leading "/". */
  url: string
  file: FetchedFile
  name?: string
  formData?: Record<string, string>
}

/** Resolves with the server's reply as unparsed text. */
export async function upload({ url, file, name = 'file', formData }: Upload): Promise<string> {
  const address = endpoint('baseUrl') + url
  const { data } = await uni.uploadFile({ url: address, filePath: file.path, file: file.content, name, formData, header: getHttpHeaders() })
  return data
}

/** Where a cloud printer fetches a stored page. */
export function getHtmlFileUrl(id: string): string {
  return shareable(`${endpoint('baseUrl')}sys/file/info/oss/content/${id}.html`)
}

/** Two lower-case digits for each byte. */
export function ab2hex(bytes: ArrayBuffer): string {
  return Array.from(new Uint8Array(bytes), byte => byte.toString(16).padStart(2, '0')).join('')
}
