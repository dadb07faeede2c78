import type { MenuFunction, MenuGroup } from '../types'

export interface FunctionGroup {
  name: string
  functions: MenuFunction[]
}

/** A function that a user has put on the home tab, as it is stored on the server. */
export interface CommonApp {
  /** Only in entries that another client has added. */
  id?: string
  /** Its position in the list. */
  key: number
  perms?: string[]
  name: string
  isShow: boolean
  path?: string
  /** The menu's function, with what its group adds in front of its name. */
  componentName: MenuFunction & { namePrefix?: string }
}

/** The functions of a user's menu, as the server groups them. Groups without functions are left out. */
export function functionGroups(menu?: MenuGroup[] | null): FunctionGroup[] {
  return (menu ?? [])
    .map(({ name, children }) => ({ name, functions: children?.[0]?.children ?? [] }))
    .filter(({ functions }) => functions.length)
}

/** Some clients store the menu's function as JSON text inside the JSON text. */
export function readCommonApps(configDetail?: string | null): CommonApp[] {
  const apps: CommonApp[] = JSON.parse(configDetail || '[]')
  return apps.map(({ componentName, ...app }) => ({
    ...app,
    componentName: typeof componentName === 'string' ? JSON.parse(componentName) : componentName,
  }))
}

/** The name with the prefix of its group: 销售单 in the group "开单" becomes 开销售单. */
export function commonAppName({ name, componentName }: CommonApp): string {
  return `${componentName?.namePrefix ?? ''}${name}`
}
