import type { Bill } from '@/api/bill'
import { inRange } from 'es-toolkit'
import { reactive, toRaw } from 'vue'
import { loginNumber } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { onOtherTabWrite } from '@/platform/other-tabs'
import { doubts } from './doubts'

/** In ms: a bill is written once nothing has been typed for that long. */
const REST = 400
const LONGEST_REST = 5000
/** Until this moment `changed` puts the next write off: a slow phone hears no tap while it writes hundreds of lines. */
let restUntil = 0

interface Kept { id: string }

/** By their storage keys. */
const drafts = new Map<string, Draft<Kept>>()

const placeKey = (key: string) => `${key}place`
/** The places that were named in this tab of the browser. In another one the user may work elsewhere. */
const places = new Map<string, string>()
const nameInLogin = (key: string) => `${loginNumber()} ${key}`

/**
 * One bill of a type is in progress at the desk, and one more at each other place where such bills
 * begin: on a visit, say. From now on `openDraft` and `startDraft` mean the one at `place`; the others wait.
 */
export function beginAt(key: string, place = ''): void {
  places.set(nameInLogin(key), place)
  if (place)
    storage.set(placeKey(key), place)
  else if (storage.get(placeKey(key)))
    storage.remove(placeKey(key))
}

/** The place that was named last by `beginAt`, also before a restart. */
export function placeOf(key: string): string {
  const place = places.get(nameInLogin(key)) ?? storage.get<string>(placeKey(key)) ?? ''
  places.set(nameInLogin(key), place)
  return place
}

/**
 * A bill in progress, or something that belongs to one, such as quantities that aren't on it yet. The pages
 * on which a bill is made lie on top of each other, and share this object.
 */
export class Draft<B extends Kept = Bill> {
  readonly bill: B
  private timer: ReturnType<typeof setTimeout> | undefined
  private isClosed = false
  private record: ReturnType<typeof storage.getLatest>
  private readonly login = loginNumber()

  /** `sharedAs` is the id under which another tab of the browser has this bill too, or may have it. */
  constructor(readonly name: string, readonly place: string, bill: B, private sharedAs?: string) {
    this.bill = reactive(bill) as B
    this.record = storage.getLatest(this.key)
  }

  private get key(): string {
    return this.name + this.place
  }

  get storedAt(): number {
    return this.record?.timestamp ?? 0
  }

  /** The storage key for something else that belongs to this bill. */
  beside(key: string): string {
    return key + this.place
  }

  /** Pages report what they change: watching hundreds of lines would cost more than typing allows. */
  changed(): void {
    clearTimeout(this.timer)
    if (this.isClosed)
      return
    const wait = restUntil - Date.now()
    // A longer wait comes from a clock that was set back.
    this.timer = setTimeout(() => this.writeInTurn(), inRange(wait, REST, LONGEST_REST + 1) ? wait : REST)
  }

  /** Puts another bill into the same object, which the pages below hold too. A draft that was closed stays closed. */
  replace(bill: B): void {
    if (this.isClosed)
      return
    const fields = { ...bill }
    for (const field of Object.keys(this.bill))
      delete this.bill[field as keyof B]
    Object.assign(this.bill, fields)
    this.write()
  }

  /** Takes back what has come onto the bill: `bill` is how it was before. If it was sent meanwhile, it stays as it is: the server may have it. */
  revert(bill: B): void {
    if (doubts.wasSent(this.bill.id))
      doubts.markGivenUp(this.bill.id)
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
    // A second call would remove the next bill, which may have the same key by then.
    if (this.isClosed)
      return
    this.isClosed = true
    clearTimeout(this.timer)
    this.timer = undefined
    if (drafts.get(this.key) === this)
      drafts.delete(this.key)
    // What another tab has put there stays.
    if (!this.isOvertaken())
      storage.remove(this.key)
  }

  /** Writes the changed drafts in their order: goods that have moved from this one onto their bill must be stored with the bill first. */
  private writeInTurn(): void {
    flushDrafts()
    // `flushDrafts` leaves this draft out once another draft was opened in its place.
    this.flush()
  }

  write(): void {
    clearTimeout(this.timer)
    this.timer = undefined
    if (this.isClosed || this.isGone() || this.store())
      return
    uni.showToast({ title: '手机存储空间不足，单据未能保存到本机，请尽快提交', icon: 'none', duration: 4000 })
  }

  /** Answers whether the device has taken it. */
  private store(): boolean {
    const begun = Date.now()
    const isTaken = storage.set(this.key, toRaw(this.bill))
    this.record = storage.getLatest(this.key)
    const end = Date.now()
    restUntil = end + Math.min(Math.max(10 * (end - begun), restUntil - end), LONGEST_REST)
    return isTaken
  }

  /** Whether the stored record is this one, and not what another page has put in its place. */
  isOwn(): boolean {
    return storage.getLatest(this.key) === this.record
  }

  /**
   * Whether another tab of the browser has put a bill in this one's place, or emptied it. The pages that are open here go on
   * with this one, unless it `isGone`. If both tabs have this very bill, the version that was written last counts.
   */
  isOvertaken(): boolean {
    if (this.login !== loginNumber() || !storage.isOverwritten(this.key))
      return false
    const stored = storage.peek<Kept>(this.key)
    // Two new stock bills can both lack an id: they aren't the same.
    return !stored?.id || stored.id !== this.bill.id
  }

  /** Whether it was overtaken, and another tab has had it too, or may have had it. It may be saved by now: to go on here could overwrite that. */
  isGone(): boolean {
    return this.sharedAs === this.bill.id && this.isOvertaken()
  }

  /** Notes, at each write of another tab, whether that has this very bill too. */
  followOtherTab(): void {
    if (storage.isOverwritten(this.key) && !this.isOvertaken())
      this.sharedAs = this.bill.id
  }
}

onOtherTabWrite(() => drafts.forEach(draft => draft.followOtherTab()))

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
  // The stored bill was removed or changed from outside, or the open one is another user's: each has his own storage.
  drafts.delete(key + place)
  const stored = storage.get<B>(key + place)
  // Older versions of the app have left texts under some of the keys.
  if (!stored || typeof stored !== 'object')
    return undefined
  const draft = new Draft(key, place, stored, stored.id)
  drafts.set(key + place, draft)
  return draft
}

/** What the open pages of this tab go on with. */
function keptAt<B extends Kept>(key: string, place: string): Draft<B> | undefined {
  const open = drafts.get(key + place) as Draft<B> | undefined
  if (!open?.isOvertaken())
    return openAt<B>(key, place)
  return open.isGone() ? undefined : open
}

/** The bill in progress, also after a restart; nothing when there is none. */
export const openDraft = <B extends Kept = Bill>(key: string) => keptAt<B>(key, placeOf(key))

/** The same for a page that begins a bill: there counts what was left last, in whatever tab of the browser. */
export const leftDraft = <B extends Kept = Bill>(key: string) => openAt<B>(key, placeOf(key))

/** That very bill, if it is in progress on this phone, wherever it was begun. */
export function draftOf<B extends Kept = Bill>(name: string, id: string): Draft<B> | undefined {
  // One that another tab has overtaken isn't stored any more.
  const open = [...drafts.values()].find(draft => draft.name === name && draft.bill.id === id && draft.isOvertaken())
  if (open)
    return keptAt<B>(name, open.place)
  // The storage is searched, since after a restart no draft is open yet. Other records whose key contains this name are found too, but don't have this id.
  const places = storage.getKeys().map(key => key.split(name)[1]).filter(place => place !== undefined)
  return places.map(place => keptAt<B>(name, place)).find(draft => draft?.bill.id === id)
}

/** For a bill that the server has by now, or that the user has given up, wherever it was begun. */
export const closeDraft = (name: string, id: string) => draftOf(name, id)?.close()

/** Writes the changed drafts, the first begun first: a bill before the goods typed for it. So goods that move onto it are never missing in both. */
export function flushDrafts(): void {
  drafts.forEach(draft => draft.flush())
}
