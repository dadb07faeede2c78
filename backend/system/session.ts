import type { MiddlewareHandler } from 'hono'
import type { Right } from './rights'
import type { Tenant } from './tenants'
import type { Member, User, World } from './world'
import { randomBytes, randomInt } from 'node:crypto'
import { LOGIN_ENDED, Refusal } from '../kit/envelope'
import { belongingTo, newId } from '../kit/make'
import { rightsOfRole } from './rights'

/** What a handler knows about its caller: `c.var.member` and the others. */
export interface Session {
  Variables: {
    world: World
    /** Set once a login is required. */
    user: User
    /** Set once a tenant is required. */
    member: Member
    tenant: Tenant
  }
}

export type Caller = Session['Variables']

const loginsOf = belongingTo<World, Map<string, User>>(() => new Map())

export function logIn(world: World, user: User): string {
  const token = randomBytes(32).toString('base64url')
  loginsOf(world).set(token, user)
  return token
}

export function logOut(world: World, token = ''): void {
  loginsOf(world).delete(token)
}

export const requireLogin: MiddlewareHandler<Session> = async (c, next) => {
  const user = loginsOf(c.var.world).get(c.req.header('X-Access-Token') ?? '')
  if (!user)
    throw new Refusal('登录已失效，请重新登录', LOGIN_ENDED)
  c.set('user', user)
  await next()
}

/** A user reaches only tenants that he belongs to. */
export function memberOf(world: World, user: User, tenantId: string): Member {
  const member = world.members.find(({ user: { phone }, tenant }) => phone === user.phone && tenant.tenantId === tenantId)
  if (!member)
    throw new Refusal('您不属于该账套，请重新选择账套', '4301')
  if (String(member.tenant.status) !== '1')
    throw new Refusal(`【${member.tenant.name}】已被锁定，如有需要请联系系统管理员`, '4302')
  return member
}

export const requireTenant: MiddlewareHandler<Session> = async (c, next) => {
  const member = memberOf(c.var.world, c.var.user, c.req.header('X-Tenant-Id') ?? '')
  if (member.isStopped)
    throw new Refusal('账套用户已被停用，如有需要请联系账套管理员', '4303')
  c.set('member', member)
  c.set('tenant', member.tenant)
  await next()
}

export function rightsOf({ role, granted, denied }: Member): Right[] {
  return [...new Set([...rightsOfRole(role), ...granted])].filter(right => !denied.includes(right))
}

export const seesCosts = ({ role }: Member) => ['manager', 'buyer', 'keeper'].includes(role)

/** Refuses a member who holds none of the rights. */
export function checkRight(member: Member, ...rights: Right[]): void {
  if (!rightsOf(member).some(right => rights.includes(right)))
    throw new Refusal('您没有该操作的权限', '4304')
}

/** Lets those through who hold any of the rights. */
export function requireRight(...rights: Right[]): MiddlewareHandler<Session> {
  return async (c, next) => {
    checkRight(c.var.member, ...rights)
    await next()
  }
}

interface SmsCode {
  phone: string
  code: string
  expires: number
}

const LIFETIME = 5 * 60_000

const codesOf = belongingTo<World, Map<string, SmsCode>>(() => new Map())

/** "Sends" a code, and answers the id of that message. The app gives it back together with the typed code. */
export function sendSmsCode(world: World, phone: string): string {
  if (!/^1\d{10}$/.test(phone))
    throw new Refusal('请输入有效的手机号')
  const identification = newId()
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  codesOf(world).set(identification, { phone, code, expires: Date.now() + LIFETIME })
  return identification
}

/** A code proves only the phone that it was sent to, only once, and only for a while. */
export function takeSmsCode(world: World, phone?: string, code?: string, identification = ''): void {
  const sent = codesOf(world).get(identification)
  if (!sent || sent.phone !== phone || sent.code !== code || sent.expires < Date.now())
    throw new Refusal('短信验证码错误或已失效')
  codesOf(world).delete(identification)
}

/** Stands in for the phone's message box. */
export function lastSmsCode(world: World, phone: string): string | undefined {
  return [...codesOf(world).values()].filter(sent => sent.phone === phone).at(-1)?.code
}
