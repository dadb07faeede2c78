import type { Page } from '../../kit/records'
import { beforeAll, expect, it } from 'vitest'
import { createApp } from '../../app'
import { idOf } from '../../kit/make'
import { barcodeOf } from '../../master/goods'
import { Client } from '../../testing/client'

type Row = Record<string, any> // eslint-disable-line ts/no-explicit-any -- rows of ten kinds

const app = createApp()
let boss: Client

beforeAll(async () => {
  boss = await new Client(app).logIn('王建国')
})

async function rowsOf(client: Client, path: string, data: object = {}, orders: object[] = []): Promise<Row[]> {
  const { records } = await client.get<Page<Row & { id: string }>>(path, { data, page: { current: 1, size: 999, orders } })
  return records
}

const id = (...names: string[]) => idOf(names[0], '东桥食品批发', ...names.slice(1))

const groceries = `/${id('goodsKinds', '商品分类')}/${id('goodsKinds', '粮油调味')}`

it.each<[string, string, object, (row: Row) => boolean]>([
  ['customers of a region with two areas', 'customer/listPage', { customerAreaIds: [id('customerArea', '城东')] }, row => /芙蓉|雨花/.test(row.customerAreaName)],
  ['the stores of a chain', 'customer/listPage', { chainCustomerId: [id('chain', '大学城超市连锁')] }, row => row.name.startsWith('大学城')],
  ['customers that settle for themselves', 'customer/listPage', { excludeChain: true }, row => !row.isChainStore],
  ['customers by a piece of their phone', 'customer/listPage', { keywords: '13860211' }, row => row.phone.startsWith('13860211')],
  ['suppliers below a kind', 'supplier/listPage', { kindsIds: [id('supplierKinds', '生产厂家')] }, row => row.kindsName.endsWith('厂')],
  ['companies of a kind', 'other/company/listPage', { kindsIds: [id('otherCompanyKinds', '装卸队')] }, row => row.kindName === '装卸队'],
  ['goods below a category', 'goods/listPage', { fullIdPath: groceries, queryStrategy: 99 }, row => /[米油面醋盐]/.test(row.kindName)],
  ['goods of two brands', 'goods/listPage', { brandIds: [id('brand', '清泉'), id('brand', '老灶')] }, row => /清泉|老灶/.test(row.brandName)],
  ['goods that are no flavours', 'goods/listPage', { mainGoodsId: 0 }, row => !row.mainGoodsId],
  ['goods with a "%" in the name', 'goods/listPage', { keywords: '100%' }, row => row.name === '100%橙汁'],
  ['goods by the code of their case', 'goods/listPage', { keywords: barcodeOf('竹影绿茶', '500ml', 1) }, row => row.name === '竹影绿茶'],
  ['goods by the code of a flavour', 'goods/listPage', { scene: 10, keywords: barcodeOf('蜜语果汁【苹果味】', '250ml', 0) }, row => row.name === '蜜语果汁'],
  ['stopped warehouses', 'warehouse/listPage', { status: true }, row => row.isStop],
  ['employees who deliver', 'employee/listPage', { postIds: ['2'] }, row => row.postName.includes('配送员')],
  ['employees of a department and its groups', 'employee/listPage', { fullIdPath: `/x/${id('department', '销售部')}` }, row => /销售部|市区组|郊县组/.test(row.departmentName)],
  ['employees without a login', 'employee/listPage', { isExcludeOperator: true }, row => ['华敏', '秦玉'].includes(row.name)],
  ['cash accounts', 'finance/fund/account/listPage', { acctTypes: [0] }, row => row.acctType === 0],
  ['cars on the road', 'car/listPage', { state: 1 }, row => row.state === 1],
  ['expenses', 'finance/income/expenditure/listPage', { expenditureTypes: ['4'] }, row => !row.code.startsWith('5')],
])('finds %s', async (_, path, filter, isWanted) => {
  const [found, all] = [await rowsOf(boss, path, filter), await rowsOf(boss, path)]
  expect(found.length).toBeGreaterThan(0)
  expect(found).toHaveLength(all.filter(isWanted).length)
  expect(found.every(isWanted)).toBe(true)
})

it('sells what is scanned: goods by any of their codes, and a flavour itself', async () => {
  const scan = async (barcode: string) => {
    const data = { customerId: id('customer', '阳光超市'), warehouseId: id('warehouse', '主仓库'), keywords: barcode }
    return (await boss.get<Page<Row & { id: string }>>('goods/app/sale/list/page', { data, page: {} })).records.map(({ name }) => name)
  }
  expect(await scan(barcodeOf('竹影绿茶', '500ml', 1))).toEqual(['竹影绿茶'])
  expect(await scan(barcodeOf('蜜语果汁【苹果味】', '250ml', 0))).toEqual(['蜜语果汁【苹果味】'])
})

it.each([
  ['customer/listPage', ['code', 'customerAreaName']],
  ['customer/linkage/listPage', ['code']],
  ['supplier/listPage', ['code', 'kindsName']],
  ['other/company/listPage', ['code', 'kindName']],
  ['goods/listPage', ['code', 'kindName', 'brandName']],
])('%s sorts by %s, both ways', async (path, columns) => {
  for (const column of columns) {
    const values = async (asc: boolean) => (await rowsOf(boss, path, {}, [{ column, asc }])).map(row => row[column])
    const ascending = await values(true)
    expect(new Set(ascending).size).toBeGreaterThan(1)
    expect(await values(false)).toEqual(ascending.reverse())
  }
})

it('lists the nearest customers first, and last those without a place', async () => {
  const rows = await rowsOf(boss, 'customer/listPage', { longitude: '112.9823000', latitude: '28.1941000' }, [{ column: 'is_distance, distance', asc: true, name: '按距离（默认）', id: '1' }])
  const distances = rows.map(({ distance }) => distance ?? Infinity)
  expect(distances).toEqual([...distances].sort((a, b) => a - b))
  expect(distances[0]).toBeLessThan(2000)
  expect(distances.at(-1)).toBe(Infinity)
  expect(await rowsOf(boss, 'customer/listPage')).not.toContainEqual(expect.objectContaining({ distance: expect.anything() }))
})

it.each([
  ['customer/listPage', '吴桂兰', 'salesmanName'],
  ['warehouse/listPage', '周强车仓', 'name'],
])('%s shows a salesman what is another\'s only when asked for all', async (path, others, field) => {
  const salesman = await new Client(app).logIn('李晓明')
  const isTheirs = expect.objectContaining({ [field]: others })
  expect(await rowsOf(salesman, path)).not.toContainEqual(isTheirs)
  expect(await rowsOf(salesman, `${path}?hasAll=0`)).not.toContainEqual(isTheirs)
  expect(await rowsOf(salesman, `${path}?hasAll=1`)).toContainEqual(isTheirs)
  expect(await rowsOf(boss, path)).toContainEqual(isTheirs)
})

it('keeps the records of tenants apart', async () => {
  const other = await new Client(app).logIn('陈秀英', '西街副食商行')
  const customer = id('customer', '好邻居便利店')
  expect(await boss.ask(`customer/getone?id=${customer}`)).toMatchObject({ success: true })
  expect(await other.ask(`customer/getone?id=${customer}`)).toMatchObject({ success: false, result: null })
  const ids = async (client: Client) => (await rowsOf(client, 'goods/listPage')).map(({ id }) => id)
  const ours = await ids(boss)
  expect((await ids(other)).filter(id => ours.includes(id))).toEqual([])
})

it('ties the brands of its goods to a category, five levels deep', async () => {
  interface Node { name: string, relationBrands: string[], treeLevel: number, children?: Node[] }
  const flatten = (nodes: Node[] = []): Node[] => nodes.flatMap(node => [node, ...flatten(node.children)])
  const nodes = flatten(await boss.get<Node[]>('kinds/list?billCat=goodsKinds&relationBrand=1'))
  expect(Math.max(...nodes.map(({ treeLevel }) => treeLevel))).toBe(5)
  expect(nodes.find(({ name }) => name === '调味品')!.relationBrands).toEqual(['老灶', '醋坛', '盐滩'].map(name => id('brand', name)))
})
