import type { SortColumn } from '../selector/list'
import type { Option } from './fields'
import type { CategoryTree } from '@/api/category'

interface Tab<Filter> {
  text: string
  /** The field of the filter that takes what is chosen, as a list. */
  key: keyof Filter & string
  /** The choice counts after 确定, not at every tap. */
  waits?: boolean
  /** For tabs that wait: 清空 and 确定 in one of them count for all joint ones. */
  isJoint?: boolean
}

/** A tab of the filter bar of a list. */
export type Panel<Filter>
  /** Chooses categories, as `id`, `name`, `fullName` and `fullPath`. */
  = | Tab<Filter> & { kind: 'tree', tree: CategoryTree, placeholder: string, isSingle?: boolean }
    | Tab<Filter> & { kind: 'brands' }
    | Tab<Filter> & { kind: 'chips', options: Option[] }
    | Tab<Filter> & { kind: 'sort', sorts: SortColumn[] }
    /** The page draws it, in its slot `panel`. */
    | Tab<Filter> & { kind: 'slot' }

export const IN_USE: Option = { id: false, name: '启用' }
export const STOPPED: Option = { id: true, name: '停用' }

/** What a filter with two options sends: the id of the chosen one, or null for no filter when none or both are chosen. */
export function onlyChoice<Id = boolean>(chosen: Option[]): Id | null {
  return chosen.length === 1 ? chosen[0].id as Id : null
}
