import type { Mention, Note, NoteBody, NoteType } from '@/api/visit'
import type { HandOver } from '@/composables/useHandOver'
import { union } from 'es-toolkit'
import { ofTab } from '@/platform/tab-storage'

export const NOTE = '10'
export const POST = '20'

/** The category that the user's own list begins with. A customer's list has none. */
export const ALL_NOTES = '10'

/** The editor finds the opened note in the storage under `key`, and sends `event` as news when a note was saved, or may have been. */
export const EDITED_NOTE = { key: ofTab('_shorthandEditData'), event: 'updateShorthandList' } as const

export const ATTACHMENTS: HandOver<string[]> = {
  page: '/pages/visit/customer/shorthand/fileUp',
  key: 'shorthandAttachmentsIds',
  event: 'fileUpBack',
}

export interface OpenedNote extends Note {
  isView?: boolean
}

/** What the user writes and chooses. */
export interface NoteDraft {
  id: string
  shorthandType: NoteType
  title: string
  remarks: string
  atUsers: Mention[]
  atCustomerIds: string[]
  fileIds: string[]
}

/** In one customer's list, a note about several customers can't be changed: it would change for all of them. */
export const isAboutSeveral = (note: Note) => (note.atCustomerIds?.length ?? 0) > 1

export function isOnlyViewed(note: Note, list: { userId?: string, isDone: boolean, customerId: string }): boolean {
  return String(note.createBy) !== list.userId || list.isDone || (Boolean(list.customerId) && isAboutSeveral(note))
}

/** Once a colleague has ticked a note as done, it can't be changed any more. */
export const isEditable = (note?: OpenedNote) => !note || (!note.isView && !Number(note.isDoneCount))

/** `customerId` is the customer from whose list the note was opened, if any. */
export function noteBody({ id, shorthandType, title, remarks, atUsers, atCustomerIds, fileIds }: NoteDraft, customerId: string): NoteBody {
  const isNote = shorthandType === NOTE
  const common = { id, shorthandType, remarks: remarks.trim(), atCustomerIds: isNote ? atCustomerIds : [] }
  if (customerId)
    return { ...common, atCustomerIds: union(common.atCustomerIds.map(String), [customerId]) }
  return { ...common, title: isNote ? '' : title, atUsers: atUsers.map(({ userId }) => ({ userId })), fileIds: isNote ? [] : fileIds }
}

/** `createTime` and `today` as the server writes them. */
export function createdText(createTime: string, today: string): string {
  const [date, clock = ''] = createTime.split(' ')
  return `${date === today ? '今日' : date} ${clock.slice(0, 5)}`
}
