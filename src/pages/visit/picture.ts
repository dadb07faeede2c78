import type { FileRecord } from '@/common/types'

/** The smallest form that a stored picture has. */
export const thumbnailOf = (file?: Partial<FileRecord> | null) => file?.thUrl || file?.url || ''
