import { cloneDeep } from 'es-toolkit'
import { onOtherTabWrite } from '@/platform/other-tabs'
import { isIOS } from '@/platform/system'
import { isOfTab, tabStorage } from '@/platform/tab-storage'
import { chain, getStamp, remove as unchain } from './timer'

export interface StorageRecord<T = unknown> {
  data: T
  timestamp: number
  /** The moment from which the record counts as expired; 0 for never. */
  expire: number
  /** Only in the records of a login: the phone number that has logged in. */
  owner?: unknown
}

export const storageKeyConstant = {
  PDA_SETTING: '_is_pda_adaptation_',
}

const TENANT_ID = '_qor2_tenant_id_'
const LOGIN_PHONE = 'userLoginPhone'
const REGISTRY = 'storageKeys'

/** Who is logged in, and in which company. */
const LOGIN = ['_qor2_token_', 'token', TENANT_ID, LOGIN_PHONE, '_qor2_user_info_']

/*
 * Reading the storage is a call to the system, slow on phones: Android notes the time of each read, and
 * so writes the record anew. So the scope of the keys, the registry, plain values and what `peek` hands out
 * stay in memory, until another tab writes.
 */
let scope: string | undefined
const peeked = new Map<string, unknown>()
/** Each record as it was last written, or first read. If its data is an object or a list, `data` is null here. */
const latest = new Map<string, StorageRecord | undefined>()
/** Every key written, in its stored form, with the moment when the sweep has to look at it. */
let registry = new Map<string, number>()
/** Keys whose last write came from another tab. */
const overwritten = new Set<string>()

/** Records that a full device didn't take, by their stored keys: they last until the app ends. */
const untaken = new Map<string, StorageRecord>()

/**
 * The tabs of a browser share the storage, but each works for the user and the company that it shows.
 * The storage has the login that was changed last, for the next start.
 */
let login = storedLogin()
let isOtherTabs = false

/**
 * A tab's own record is stored for all as well. A tab that has none finds it there: Android's browsers forget what belongs to a tab
 * when the system ends them in the background.
 */
const device = {
  read: (stored: string) => (isOfTab(stored) ? tabStorage.read(stored) : undefined) ?? uni.getStorageSync(stored),
  write(stored: string, record: unknown) {
    if (isOfTab(stored))
      tabStorage.write(stored, record)
    uni.setStorageSync(stored, record)
  },
  remove(stored: string) {
    // Not just removed: else the tab would find another one's record next.
    if (isOfTab(stored))
      tabStorage.write(stored, '')
    uni.removeStorageSync(stored)
  },
}

const SWEEP = 'storage'

/** Only runs while something may expire. */
function sweep(): void {
  chain({ id: SWEEP, func: onExpire })
}

/** Drops from memory the key that another tab has written, or all keys, so that they are read again. */
function readAnew(written?: string | null): void {
  const keys = uni.getStorageSync(REGISTRY)
  registry = new Map(Array.isArray(keys) ? keys.map(key => [key, 0]) : [])
  scope = undefined
  for (const known of [peeked, latest])
    written ? known.delete(written) : known.clear()
  written ? overwritten.add(written) : overwritten.clear()
  sweep()
}

/** The login as it is stored, without what belongs to another user: two tabs may have written at the same moment. */
function storedLogin() {
  const stored = new Map<string, StorageRecord | undefined>(LOGIN.map(key => [key, uni.getStorageSync(key) || undefined]))
  const phone = stored.get(LOGIN_PHONE)?.data
  stored.forEach((part, key) => stored.set(key, part && (part.owner ?? phone) === phone ? { ...part, owner: phone } : undefined))
  return stored
}

/** Takes over what the same user has renewed in another tab: his token, or his rights. */
function followLogin(): void {
  const stored = storedLogin()
  isOtherTabs = LOGIN.some(key => !stored.get(key) || !login.get(key)) || [TENANT_ID, LOGIN_PHONE].some(key => stored.get(key)!.data !== login.get(key)?.data)
  if (!isOtherTabs)
    login = stored
}

/** Puts this tab's login in place of another tab's, whole: else the next start would find one user's record beside another's token. */
function shareLogin(): void {
  if (isOtherTabs)
    login.forEach((record, key) => record ? put(key, record) : uni.removeStorageSync(key))
  isOtherTabs = false
}

/** A copy, as the storage would hand it out. Not by `cloneDeep`: the login is read before old phones have the polyfills for it. */
const copyOf = (record: StorageRecord): StorageRecord => JSON.parse(JSON.stringify(record))

function note(stored: string, record?: StorageRecord): void {
  latest.set(stored, typeof record?.data === 'object' ? { ...record, data: null } : record)
}

function read<T>(stored: string): StorageRecord<T> | undefined {
  const known = login.get(stored)
  if (login.has(stored))
    return known && copyOf(known) as StorageRecord<T>
  const last = latest.get(stored) as StorageRecord<T> | undefined
  // The sweep may have read another tab's record, before the page that names the key was loaded.
  if (latest.has(stored) && typeof last?.data !== 'object' && !isOfTab(stored))
    return last
  const record: StorageRecord<T> | undefined = cloneDeep(untaken.get(stored) as StorageRecord<T> | undefined) ?? (device.read(stored) || undefined)
  if (!last)
    note(stored, record)
  return record
}

/** Answers whether the device has taken the value: a browser throws when it is full. */
function put(stored: string, value: unknown): boolean {
  try {
    device.write(stored, value)
    return true
  }
  catch (failure) {
    console.error('storage', stored, failure)
    return false
  }
}

/**
 * A full phone reports no failure and keeps the old record, so the new one is read back to check. Not on an iPhone: it
 * can lose a large record that is read before it has been written to its file.
 */
function isThere(stored: string, { data, timestamp }: StorageRecord): boolean {
  const staysInMemory = typeof data !== 'object' || login.has(stored)
  return staysInMemory || isIOS() || device.read(stored)?.timestamp === timestamp
}

/** What one user keeps under one tenant stays apart from everybody else's on the same phone. */
function storedForm(key: string, scoped: boolean): string {
  if (!scoped)
    return key
  scope ??= `_${read(TENANT_ID)?.data ?? ''}_${read(LOGIN_PHONE)?.data ?? ''}_`
  return scope + key
}

function changed(stored: string, record?: StorageRecord): void {
  peeked.delete(stored)
  overwritten.delete(stored)
  note(stored, record)
  if (stored === TENANT_ID || stored === LOGIN_PHONE)
    scope = undefined
}

function writeRegistry(keys: Iterable<string>): void {
  put(REGISTRY, [...keys])
}

function isBlank(key: string, operation: string): boolean {
  if (key.trim())
    return false
  console.error(`Storage.${operation}() => key is required!`)
  return true
}

function getKeys(): string[] {
  return [...registry.keys()]
}

/** Registers a key that is already in its stored form. */
function setKey(stored: string): void {
  if (registry.has(stored))
    return
  writeRegistry([...registry.keys(), stored])
  registry.set(stored, 0)
}

/** Stores a value, for good or for a number of seconds. False: the device was found full, and the value is lost when the app ends. */
function set(key: string, value: unknown, seconds = 0, scoped = true): boolean {
  if (isBlank(key, 'set'))
    return false
  const stored = storedForm(key, scoped)
  const timestamp = getStamp()
  const expire = seconds > 0 ? timestamp + 1000 * seconds : 0
  setKey(stored)
  const record: StorageRecord = { data: value, timestamp, expire }
  if (login.has(stored)) {
    record.owner = stored === LOGIN_PHONE ? value : login.get(LOGIN_PHONE)?.data
    login.set(stored, copyOf(record))
    shareLogin()
  }
  const isTaken = put(stored, record) && isThere(stored, record)
  isTaken ? untaken.delete(stored) : untaken.set(stored, cloneDeep(record))
  registry.set(stored, expire || Infinity)
  if (expire)
    sweep()
  changed(stored, record)
  return isTaken
}

/** When the record was written, without a call to the system. The object stays the same one until the key is written again. */
function getLatest(key: string): Pick<StorageRecord, 'timestamp'> | undefined {
  return latest.get(storedForm(key, true))
}

const isOverwritten = (key: string) => overwritten.has(storedForm(key, true))

/** The stored value, or its whole record; nothing for a key that was never written. */
function get<T>(key: string, raw?: false, scoped?: boolean): T | undefined
function get<T>(key: string, raw: true, scoped?: boolean): StorageRecord<T> | undefined
function get<T>(key: string, raw = false, scoped = true): T | StorageRecord<T> | undefined {
  const record = read<T>(storedForm(key, scoped))
  return raw ? record : record?.data
}

/** Like `get`, for large values that are read often. All callers get the same object, so none may change it. */
function peek<T>(key: string, scoped = true): Readonly<T> | undefined {
  const stored = storedForm(key, scoped)
  if (!peeked.has(stored))
    peeked.set(stored, read(stored)?.data)
  return peeked.get(stored) as T | undefined
}

function drop(stored: string): void {
  if (registry.delete(stored))
    writeRegistry(registry.keys())
  if (login.has(stored))
    login.set(stored, undefined)
  if (!login.has(stored) || !isOtherTabs)
    device.remove(stored)
  untaken.delete(stored)
  changed(stored)
}

function remove(key: string, scoped = true): void {
  if (!isBlank(key, 'remove'))
    drop(storedForm(key, scoped))
}

/** Removes the records that have expired. Reads only those that may have: most never expire. */
function onExpire(): void {
  const now = getStamp()
  for (const [stored, look] of registry) {
    if (look > now)
      continue
    const expire = read(stored)?.expire
    const expires = typeof expire === 'number' && expire > 0
    if (expires && expire <= now)
      drop(stored)
    else
      registry.set(stored, expires ? expire : Infinity)
    // `look` is 0: the record had to be read to learn when it expires. Only one such read each time, or the home tab would be held up.
    if (!look)
      break
  }
  if ([...registry.values()].every(look => look === Infinity))
    unchain(SWEEP)
}

/** All that the app keeps on the device. */
export const storage = { set, get, getLatest, isOverwritten, peek, remove, getKeys, setKey, onExpire }

readAnew()
onOtherTabWrite((key) => {
  if (key && isOfTab(key))
    return
  if (!key)
    login = storedLogin()
  else if (login.has(key))
    followLogin()
  readAnew(key)
})
