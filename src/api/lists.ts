/** What pickers and selector pages hand to a list request besides the query. */
export interface ListOptions {
  /** Also the records that lie outside the user's own rights. */
  hasAll?: boolean | number
  /** Only goods that can become flavours of another. */
  isSubref?: boolean
}

/** The filters that every list of master records knows. */
export interface RecordFilter {
  keywords?: string
  /** False: in use, true: stopped, null: both. */
  status?: boolean | null
}

/** Who made a record and who changed it last. */
export interface Trail {
  createName?: string
  createTime?: string
  updateName?: string
  updateTime?: string
}

export function withAll(url: string, { hasAll }: ListOptions): string {
  return hasAll ? `${url}?hasAll=1` : url
}
