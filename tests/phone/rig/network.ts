import { Buffer } from 'node:buffer'
import { reportedError } from '../../support/reports'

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

/** Answers in place of the back end, which `pass` asks after all. To throw means that there is no network. */
type Responder = (request: AppRequest, pass: () => Promise<Response>) => Response | Promise<Response>

export class Network {
  /** All that the app has sent, the oldest first. */
  readonly requests: AppRequest[] = []
  private readonly responders: { path: string, respond: Responder }[] = []
  private open = 0

  constructor(readonly backEnd: string, private readonly fail: (error: string) => void) {}

  get isBusy(): boolean {
    return this.open > 0
  }

  /** Takes over the requests whose address holds `path`, until the operation that it answers is called. */
  intercept(path: string, respond: Responder): () => void {
    const responder = { path, respond }
    this.responders.unshift(responder)
    return () => void this.responders.splice(this.responders.indexOf(responder), 1)
  }

  /** Where an address really lies; nothing if it is beyond the back end. */
  locate(url: string): string | undefined {
    const address = url.replace(BUILT_HOST, this.backEnd)
    return address.startsWith(`${this.backEnd}/`) ? address : undefined
  }

  async send(request: AppRequest): Promise<object> {
    this.requests.push(request)
    const report = reportedError(request.url, request.body)
    if (report)
      this.fail(report)
    this.open++
    try {
      const pass = () => this.pass(request)
      const responder = this.responders.find(({ path }) => request.url.includes(path))
      const response = await (responder ? responder.respond(request, pass) : pass())
      const data = Buffer.from(await response.arrayBuffer()).toString(request.type === 'base64' ? 'base64' : 'utf8')
      return { ok: response.ok, status: response.status, headers: Object.fromEntries(response.headers), data }
    }
    catch (error) {
      return { status: -1, errorMsg: (error as Error).message }
    }
    finally {
      this.open--
    }
  }

  private async pass({ url, method, headers, body }: AppRequest): Promise<Response> {
    const address = this.locate(url)
    if (!address) {
      this.fail(`request to no known host: ${url}`)
      throw new Error('unknown host')
    }
    return fetch(address, { method, headers, body })
  }
}
