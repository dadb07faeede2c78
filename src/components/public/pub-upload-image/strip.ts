import type { FileRecord } from '@/common/types'

/** A picture as the page gets it. The page chooses the name of the field that marks the main picture. */
export type Picture = Pick<FileRecord, 'id' | 'url' | 'thUrl' | 'name'> & Record<string, unknown>

export function isPicture({ contentType }: FileRecord): boolean {
  return !contentType || contentType.includes('image/')
}

export function isSame(a: FileRecord, b: FileRecord): boolean {
  return a.id === b.id && a.url === b.url
}

/** The ids of stored files, given as a list or as text joined by commas. */
export function toIds(ids?: string | (string | number)[] | null): string[] {
  return (Array.isArray(ids) ? ids.map(String) : (ids ?? '').split(',')).filter(Boolean)
}

/** What happens to the files of a strip, newest first. The lists and records given stay as they are. */
export function stripRules(mainField: string) {
  function markOf(file: FileRecord): number {
    return Number((file as FileRecord & Record<string, unknown>)[mainField]) || 0
  }

  function mainFirst(files: FileRecord[]): FileRecord[] {
    return [...files].sort((a, b) => markOf(b) - markOf(a))
  }

  function withMain(files: FileRecord[], main: FileRecord): FileRecord[] {
    return mainFirst(files.map(file => ({ ...file, [mainField]: isSame(file, main) ? 1 : 0 })))
  }

  /** The first picture that a strip ever gets is its main one. */
  function add(files: FileRecord[], added: FileRecord[]): FileRecord[] {
    return [...added, ...files].map((file, index) => {
      const isFirst = !files.length && index === 0
      return { ...file, [mainField]: isFirst ? 1 : markOf(file) }
    })
  }

  function handOut(file: FileRecord): Picture {
    const { id, url, thUrl, filename, name } = file
    return { id, url, thUrl, name: filename ?? name, [mainField]: markOf(file) }
  }

  return { markOf, mainFirst, withMain, add, handOut }
}
