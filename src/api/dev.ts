import type { ApiResponse } from '@/common/utils/request'
import { ENV } from '@/common/config/constants'
import { endpoint } from '@/common/utils/request'

/** What the development back end offers besides the real one's calls, to whoever tries the app. */

export interface SampleUser {
  phone: string
  password: string
  name: string
  about: string
}

/** Resolves with nothing outside of the development environment, or if the server is another back end. */
async function ask<T>(path: string): Promise<T | undefined> {
  if (ENV !== 'dev')
    return
  const [host] = endpoint('baseUrl').split('/api/')
  const answer = await uni.request({ url: `${host}/dev/${path}` }).catch(() => undefined)
  return (answer?.data as Partial<ApiResponse<T>> | undefined)?.result
}

export async function sampleUsers(): Promise<SampleUser[]> {
  return await ask<SampleUser[]>('users') ?? []
}

/** The message that a phone would have received. */
export async function receivedSms(phone: string): Promise<string> {
  const code = await ask<string>(`sms?phone=${encodeURIComponent(phone)}`)
  return code ? `短信验证码：${code}` : ''
}
