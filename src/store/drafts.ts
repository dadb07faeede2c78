import type { Bill } from '@/api/bill'
import { inRange } from 'es-toolkit'
import { reactive, toRaw } from 'vue'
import { storage } from '@/common/utils/storage'
import { doubts } from './doubts'

/** So long typing must have rested before a bill is written. */
const REST = 400
const LONGEST_REST = 5000
/** A slow phone hears no tap while it writes hundreds of lines, so it writes nothing more before that. */
let restedAt = 0

interface Kept { id: string }

/** By their storage keys. */
const drafts = new Map<string, Draft<Kept>>()

const placeKey = (key: string) => `${key}place`

/**
 * One bill of a type is in progress at the desk, and one more at each other place where such bills
 * begin: on a visit, say. From now on those at `place` are meant; the others wait.
 */
export function beginAt(key: string, place = ''): void {
  if (place)
    storage.set(placeKey(key), place)
  else if (storage.get(placeKey(key)))
    storage.remove(placeKey(key))
}

const placeOf = (key: string) => storage.get<string>(placeKey(key)) ?? ''

/**
 * A bill in progress, or what belongs to one, shared by the pages of its chain, which lie on top of
 * each other.
 */
export class Draft<B extends Kept = Bill> {
  readonly bill: B
  private timer: ReturnType<typeof setTimeout> | undefined
  private isClosed = false
  private record: ReturnType<typeof storage.getLatest>

  constructor(readonly name: string, readonly place: string, bill: B) {
    this.bill = reactive(bill) as B
    this.record = storage.getLatest(this.key)
  }

  private get key(): string {
    return this.name + this.place
  }

  get storedAt(): number {
    return this.record?.timestamp ?? 0
  }

  /** Where something else is kept that belongs to this bill. */
  beside(key: string): string {
    return key + this.place
  }

  /** Pages report what they change: watching hundreds of lines would cost more than typing allows. */
  changed(): void {
    clearTimeout(this.timer)
    if (this.isClosed)
      return
    const wait = restedAt - Date.now()
    // A longer one comes from a clock that was set back.
    this.timer = setTimeout(() => this.writeInTurn(), inRange(wait, REST, LONGEST_REST + 1) ? wait : REST)
  }

  /** Becomes another bill in place, so that the pages below keep theirs. One that is saved stays gone. */
  replace(bill: B): void {
    if (this.isClosed)
      return
    const fields = { ...bill }
    for (const field of Object.keys(this.bill))
      delete this.bill[field as keyof B]
    Object.assign(this.bill, fields)
    this.write()
  }

  /** Becomes again what it was before something came onto it. One that was sent meanwhile stays: its id is taken. */
  revert(bill: B): void {
    if (doubts.wasSent(this.bill.id))
      doubts.turnFrom(this.bill.id)
    else
      this.replace(bill)
  }

  /** Writes what was reported and not yet written: when a page hides, or the camera opens. */
  flush(): void {
    if (this.timer)
      this.write()
  }

  /** The bill is saved or given up: whatever comes late must not bring it back. */
  close(): void {
    // By the second time its key may be that of the next bill.
    if (this.isClosed)
      return
    this.isClosed = true
    clearTimeout(this.timer)
    this.timer = undefined
    if (drafts.get(this.key) === this)
      drafts.delete(this.key)
    storage.remove(this.key)
  }

  /** Goods that have left this one for their bill must be there first. */
  private writeInTurn(): void {
    flushDrafts()
    // Another tab may have put a bill of its own in this one's place.
    this.flush()
  }

  write(): void {
    clearTimeout(this.timer)
    this.timer = undefined
    if (this.isClosed || this.store())
      return
    uni.showToast({ title: '手机存储空间不足，单据未能保存到本机，请尽快提交', icon: 'none', duration: 4000 })
  }

  /** Answers whether the device has taken it. */
  private store(): boolean {
    const begun = Date.now()
    const isTaken = storage.set(this.key, toRaw(this.bill))
    this.record = storage.getLatest(this.key)
    const end = Date.now()
    restedAt = end + Math.min(Math.max(10 * (end - begun), restedAt - end), LONGEST_REST)
    return isTaken
  }

  /** Whether the stored record is this one, and not what another page has put in its place. */
  isOwn(): boolean {
    return storage.getLatest(this.key) === this.record
  }
}

/** Makes a bill the one in progress, in place of an earlier one. */
export function startDraft<B extends Kept>(key: string, bill: B): Draft<B> {
  const place = placeOf(key)
  drafts.get(key + place)?.close()
  const draft = new Draft(key, place, bill)
  drafts.set(key + place, draft)
  draft.write()
  return draft
}

function openAt<B extends Kept>(key: string, place: string): Draft<B> | undefined {
  const open = drafts.get(key + place) as Draft<B> | undefined
  if (open?.isOwn())
    return open
  // Cleared or changed from outside, or another user's: each has his own storage.
  drafts.delete(key + place)
  const stored = storage.get<B>(key + place)
  // Older versions of the app have left texts under some of the keys.
  if (!stored || typeof stored !== 'object')
    return undefined
  const draft = new Draft(key, place, stored)
  drafts.set(key + place, draft)
  return draft
}

/** The bill in progress, also after a restart; nothing when there is none. */
export const openDraft = <B extends Kept = Bill>(key: string) => openAt<B>(key, placeOf(key))

/** That very bill, if it is in progress on this phone, wherever it was begun. */
export function draftOf<B extends Kept = Bill>(name: string, id: string): Draft<B> | undefined {
  // After a restart nobody may have looked there yet. What is kept beside a bill is found too, but has no bill's id.
  const places = storage.getKeys().map(key => key.split(name)[1]).filter(place => place !== undefined)
  return places.map(place => openAt<B>(name, place)).find(draft => draft?.bill.id === id)
}

/** The server has that bill. */
export const closeDraft = (name: string, id: string) => draftOf(name, id)?.close()

/** In the order in which they were begun: so a bill is written before what is typed for it, which moves onto the bill. */
export function flushDrafts(): void {
  drafts.forEach(draft => draft.flush())
}
