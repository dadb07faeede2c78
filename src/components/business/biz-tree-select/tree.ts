import type { Category, CategoryQuery, CategoryTree } from '@/api/category'

/** A chosen category. With `useCodeAsKey`, `id` holds its code. */
export interface TreeChoice {
  id: string
  name: string
  /** Brands of a goods category, when they were asked for. */
  relationBrands?: string[]
}

export interface TreeOptions {
  categoryCode?: CategoryTree
  /** More fields of the query. */
  defaultParams?: Partial<CategoryQuery>
  /** Also offers what the user's own rights don't cover. */
  hasAll?: boolean | number
  multiple?: boolean
  useCodeAsKey?: boolean
  checkOnlyEndNode?: boolean
  disabled?: boolean
  /** Shows only these branches, given by their paths of names, such as "销售费用/人员工资". */
  filterPaths?: string[]
  isShowSearchInput?: boolean
  placeholder?: string
  addBtn?: boolean

  /** Leaves out income. This option and the next two count only for the tree of income and expenditure items. */
  excludeIncome?: boolean
  /** Without the costs of the main business. */
  isNotViewMainBusinessCostExpense?: boolean
  /** Items that are read-only elsewhere can be chosen. */
  removeRuleReadOnly?: boolean
}

const INCOME = '5'
const MAIN_BUSINESS_COSTS = '52'

/** The categories that these options leave to choose from. */
export function offered(roots: Category[], options: TreeOptions): Category[] {
  if (options.categoryCode !== 'financeIncomeExpenditure')
    return roots
  if (options.excludeIncome)
    return roots.filter(({ code }) => code !== INCOME)
  if (!options.isNotViewMainBusinessCostExpense)
    return roots
  return roots.map(root => root.code === INCOME
    ? { ...root, children: root.children?.filter(({ code }) => code !== MAIN_BUSINESS_COSTS) }
    : root)
}

export function choiceOf({ id, code, name, relationBrands }: Category, byCode = false): TreeChoice {
  return { id: byCode ? code : id, name, ...relationBrands && { relationBrands } }
}
