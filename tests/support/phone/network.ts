import type { Page } from '@playwright/test'
import { reportedError } from '../reports'

/** The host that the test build is given, so that one build serves whichever port the back end has. */
const BUILT_HOST = 'http://back-end.test'

/** A request as the runtime hands it to the native side. */
export interface AppRequest {
  url: string
  method: string
  headers: Record<string, string>
  body?: string
  type?: 'text' | 'base64'
}

/** Where an address really lies; nothing if it is beyond the back end. */
export function locate(url: string, backEnd: string): string | undefined {
  const address = url.replace(BUILT_HOST, backEnd)
  return address.startsWith(`${backEnd}/`) ? address : undefined
}

export class Network {
  private open = 0

  constructor(private readonly page: Page, readonly backEnd: string, private readonly fail: (error: string) => void) {}

  get isBusy(): boolean {
    return this.open > 0
  }

  async send(request: AppRequest): Promise<object> {
    const report = reportedError(request.url, request.body)
    if (report)
      this.fail(report)
    this.open++
    try {
      const address = locate(request.url, this.backEnd)
      if (!address) {
        this.fail(`request to no known host: ${request.url}`)
        throw new Error('unknown host')
      }
      return await this.page.evaluate(ask, { ...request, url: address })
    }
    catch {
      return { status: -1, errorMsg: 'no network' }
    }
    finally {
      this.open--
    }
  }
}

/** From the browser page, so that a test can watch, hold back and answer the requests of either build in the same way. */
async function ask({ url, method, headers, body, type }: AppRequest): Promise<object> {
  const response = await fetch(url, { method, headers, body })
  const { ok, status } = response
  const bytes = new Uint8Array(await response.arrayBuffer())
  const data = type === 'base64' ? btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join('')) : new TextDecoder().decode(bytes)
  return { ok, status, headers: Object.fromEntries(response.headers), data }
}
