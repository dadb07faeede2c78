/** "10": a note, which anybody writes. "20": a manager's post, with a title and pictures. */
export type NoteType = '10' | '20'

export interface NoteFilter {
  /** Empty for all notes. */
  customerId: string
  keywords: string
  isDone: boolean
  category?: string
}

/** A note as it stands in one reader's list. */
export interface NoteRow {
  id: string
  shorthandId: string
  shorthandType: NoteType
  title?: string
  remarks?: string
  isDone: boolean
  createBy: string
  createName: string
  createTimeName: string
  /** The names of the first few colleagues mentioned, as one text. */
  atUserName?: string
  atUserCount?: number
  atCustomerName?: string
  atCustomerCount?: number
  customerName?: string
}

export interface Mention {
  userId: string
  isDone?: boolean
}

export interface Note {
  id: string
  shorthandType: NoteType
  title?: string | null
  remarks?: string | null
  createBy?: string
  createName?: string
  createTime?: string
  atUsers?: Mention[] | null
  atCustomerIds?: string[] | null
  fileIds?: string[] | null
  /** How many of the mentioned colleagues have finished it. */
  isDoneCount?: number | string
}

/** What is left out stays as it is stored. */
export interface NoteBody {
  /** Empty for a new note. */
  id: string
  shorthandType: NoteType
  remarks: string
  title?: string
  atUsers?: Mention[]
  atCustomerIds: string[]
  fileIds?: string[]
}
