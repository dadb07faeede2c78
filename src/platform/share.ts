import { debounce } from 'es-toolkit'
import { dropsDownloads } from './browser'
import { PlatformFailure } from './failure'
import { readLocalFile } from './local-file'
import { savePicture } from './picture'
import { isIOS } from './system'

/** A file that was fetched to be shared or kept. */
export interface FetchedFile {
  name: string
  /** Where the phone has it, or an address that only this page of the browser knows. */
  path: string
  /** In a browser, the file itself. */
  content?: File
}

/** 'copied': a browser that can't share has given the user a copy instead. 'cancelled': he has closed the browser's share menu. */
export type Outcome = 'shared' | 'copied' | 'cancelled'

interface LinkCard {
  url: string
  title: string
  text: string
  picture: string
}

/** The server has refused the file, and answered with a message instead. */
export class RefusedFile extends PlatformFailure {
  constructor(readonly answer: string) {
    super('downloadFile:fail refused')
  }
}

const PATIENCE = 60_000

/** Characters that would lead out of the folder, or that some system refuses in a name. */
const NOT_IN_NAMES = /[\\/:*?"<>|\s]+/g

// #ifdef APP-PLUS
const WEIXIN_CHAT = { provider: 'weixin', scene: 'WXSceneSession' } as const

/** Each file goes into the next of so many folders: an earlier one, maybe of the same name, may still be on its way to another app. */
const FOLDERS = 20
let files = 0

function emptyFolder(path: string): Promise<void> {
  return new Promise(resolve => plus.io.resolveLocalFileSystemURL(
    path,
    folder => folder.removeRecursively(() => resolve(), () => resolve()),
    () => resolve(),
  ))
}

async function newPath(name: string): Promise<string> {
  const folder = `_doc/shared/${files++ % FOLDERS}/`
  await emptyFolder(folder)
  // An iPhone before iOS 17 opens no picture whose path has Chinese in it. A picture is passed on without its name anyway.
  return folder + (isIOS() ? name.replace(/^.*(?=\.(?:png|jpg)$)/, 'picture') : name)
}

async function fetchOnPhone(url: string, name: string, headers: Record<string, string>): Promise<FetchedFile> {
  const filename = await newPath(name)
  return new Promise((resolve, reject) => {
    // Android gives up on a server that has fallen silent for so long, but tells nobody.
    const giveUp = debounce(() => reject(new PlatformFailure('downloadFile:fail timeout')), PATIENCE)
    const options = { filename, timeout: PATIENCE / 1000, retry: 0 }
    const task = plus.downloader.createDownload(url, options, (download, status) => {
      if (status !== 200 || download.downloadedSize === 0)
        reject(new PlatformFailure(`downloadFile:fail ${status}`))
      else if (isRefusal(download.getResponseHeader('Content-Type') ?? ''))
        readLocalFile(download.filename!, 'text').then(answer => reject(new RefusedFile(answer)), reject)
      else
        resolve({ name, path: download.filename! })
    })
    Object.entries(headers).forEach(([header, value]) => task.setRequestHeader(header, value))
    task.addEventListener('statechanged', giveUp)
    task.start()
    giveUp()
  })
}
// #endif

// #ifdef H5
async function fetchInBrowser(url: string, name: string, headers: Record<string, string>): Promise<FetchedFile> {
  const patience = new AbortController()
  setTimeout(() => patience.abort(), PATIENCE)
  const answer = await fetch(url, { headers, signal: patience.signal })
  const type = answer.headers.get('Content-Type') ?? ''
  if (isRefusal(type))
    throw new RefusedFile(await answer.text())
  const content = new File([await answer.blob()], name, { type })
  if (!answer.ok || !content.size)
    throw new PlatformFailure(`downloadFile:fail ${answer.status}`)
  return { name, path: URL.createObjectURL(content), content }
}

async function shareFromBrowser(data: ShareData, copy: () => Promise<unknown> | void): Promise<Outcome> {
  if (navigator.canShare?.(data)) {
    try {
      await navigator.share(data)
      return 'shared'
    }
    catch (failure) {
      if ((failure as DOMException).name === 'AbortError')
        return 'cancelled'
      // The tap was too long ago, or the system has nothing to share with.
      console.warn('share', failure)
    }
  }
  await copy()
  return 'copied'
}

function keep({ name, path }: FetchedFile): void {
  const link = document.createElement('a')
  Object.assign(link, { href: path, download: name })
  link.click()
}
// #endif

function isRefusal(contentType: string): boolean {
  return contentType.includes('json')
}

/** Rejects unless there is a file of that address. */
export async function fetchFile(url: string, name: string, headers: Record<string, string>): Promise<FetchedFile> {
  const safeName = name.replace(NOT_IN_NAMES, '-')
  // #ifdef APP-PLUS
  return fetchOnPhone(url, safeName, headers)
  // #endif
  // #ifdef H5

  return fetchInBrowser(url, safeName, headers)
  // #endif
}

/** Sends a link with title and picture into a WeChat chat; a browser shares or copies the address. */
export async function shareLink({ url, title, text, picture }: LinkCard): Promise<Outcome> {
  // #ifdef APP-PLUS
  await uni.share({ ...WEIXIN_CHAT, type: 0, href: url, title, summary: text, imageUrl: picture })
  return 'shared'
  // #endif
  // #ifdef H5

  return shareFromBrowser({ url, title, text }, () => uni.setClipboardData({ data: url, showToast: false }))
  // #endif
}

/** Sends a picture into a WeChat chat. */
export async function sharePicture(file: FetchedFile): Promise<Outcome> {
  // #ifdef APP-PLUS
  await uni.share({ ...WEIXIN_CHAT, type: 2, imageUrl: file.path })
  return 'shared'
  // #endif
  // #ifdef H5

  return shareFromBrowser({ files: [file.content!] }, () => dropsDownloads() ? savePicture(file.path) : keep(file))
  // #endif
}

/** WeChat takes other files only from the phone's own list of apps that can open them. */
export async function shareFile(file: FetchedFile): Promise<Outcome> {
  // #ifdef APP-PLUS
  // The phone tells only of a failure, as when no app can open the file. Otherwise this promise stays open.
  return new Promise((_, reject) => plus.runtime.openFile(file.path, {}, reject))
  // #endif
  // #ifdef H5

  return shareFromBrowser({ files: [file.content!] }, () => keep(file))
  // #endif
}
