import type { Envelope } from '../kit/envelope'
import type { TenantName } from '../system/tenants'
import { withoutNulls } from '@/common/utils/nulls'
import { idOf } from '../kit/make'
import { sampleUsers } from '../system/users'

const BUSINESS = '/api/v1/biz/'

/** Calls the back end in tests as the app does: a GET, or with a body a POST. */
export class Client {
  private headers: Record<string, string> = {}

  constructor(private readonly app: { request: (path: string, init: RequestInit) => Response | Promise<Response> }) {}

  async ask<Result>(path: string, body?: unknown, base = BUSINESS): Promise<Envelope<Result>> {
    const post = body === undefined ? {} : { method: 'POST', body: body instanceof FormData ? body : JSON.stringify(body) }
    const response = await this.app.request(`${base}/${path}`, { headers: this.headers, ...post })
    if (response.status === 404)
      throw new Error(`No call answers at ${path}`)
    const envelope = await response.json()
    return { ...envelope, result: withoutNulls(envelope.result) }
  }

  async get<Result>(path: string, body?: unknown, base?: string): Promise<Result> {
    const { success, message, result } = await this.ask<Result>(path, body, base)
    if (!success)
      throw new Error(message)
    return result
  }

  /** As one of the sample users, in one of his tenants. */
  async logIn(name: string, tenant: TenantName = '东桥食品批发'): Promise<this> {
    const { phone, password } = sampleUsers().find(user => user.name === name)!
    this.headers['X-Access-Token'] = await this.get('login/password', { phone, password })
    return this.enter(tenant)
  }

  /** As somebody who has no password. */
  async logInBySms(phone: string, tenant: TenantName = '东桥食品批发'): Promise<this> {
    this.headers['X-Access-Token'] = await this.get('login/sms', { phone, ...await this.receiveSms(phone) })
    return this.enter(tenant)
  }

  enter(tenant: TenantName): this {
    this.headers['X-Tenant-Id'] = idOf('tenant', tenant)
    return this
  }

  /** Lets a code be sent and reads the phone's message box. */
  async receiveSms(phone: string): Promise<{ code: string, identificationCode: string }> {
    const identificationCode = await this.get<string>(`sys/sms/send/code?mobile=${phone}`)
    return { identificationCode, code: await this.get<string>(`sms?phone=${phone}`, undefined, '/dev') }
  }
}
