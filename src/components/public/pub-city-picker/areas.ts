import { areaList } from '@vant/area-data'

export interface Area {
  /** The six-digit code. */
  value: string
  label: string
  /** Only where there are any. */
  children?: Area[]
}

const CHINA = '86'

/** Hong Kong and Macao have no cities: their districts stand right under them, by their official codes. */
const HONG_KONG = [
  ...['中西区', '湾仔区', '东区', '南区', '油尖旺区', '深水埗区', '九龙城区', '黄大仙区', '观塘区'],
  ...['荃湾区', '屯门区', '元朗区', '北区', '大埔区', '西贡区', '沙田区', '葵青区', '离岛区'],
]
const MACAO = ['花地玛堂区', '花王堂区', '望德堂区', '大堂区', '风顺堂区', '嘉模堂区', '路氹填海区', '圣方济各堂区']

/** The middle level that gives Hong Kong and Macao three levels, like all others. */
const DISTRICTS = '辖区'
const isDistrictsNode = (code: string) => /^8[12]01/.test(code)

function provinceOf(code: string): string {
  return `${code.slice(0, 2)}0000`
}

function cityOf(code: string): string {
  return `${code.slice(0, 4)}00`
}

function numbered(province: number, names: string[]): Record<string, string> {
  return Object.fromEntries(names.map((name, index) => [province + index + 1, name]))
}

/** The places under each code: their names by their own codes. JavaScript lists these in ascending order, as they are whole numbers. */
const table: Record<string, Record<string, string>> = { [CHINA]: areaList.province_list }
for (const [names, parentOf] of [[areaList.city_list, provinceOf], [areaList.county_list, cityOf]] as const) {
  for (const [code, name] of Object.entries(names)) {
    if (!code.startsWith('8'))
      (table[parentOf(code)] ??= {})[code] = name
  }
}
table[810000] = numbered(810000, HONG_KONG)
table[820000] = numbered(820000, MACAO)

/** The places right under a code; the provinces are under "86". */
export function getDataByCode(code: string): Area[] {
  return Object.entries(table[code] ?? {}).map(([value, label]) => ({ value, label }))
}

function withChildren(area: Area, children: Area[]): Area {
  return children.length ? { ...area, children } : area
}

function citiesOf(province: string): Area[] {
  return province.startsWith('8')
    ? [{ value: `${province.slice(0, 2)}0100`, label: DISTRICTS }]
    : getDataByCode(province)
}

function districtsOf(city: string): Area[] {
  return getDataByCode(isDistrictsNode(city) ? provinceOf(city) : city)
}

function withAll(areas: Area[]): Area[] {
  const listed = areas.map(area => area.children ? { ...area, children: withAll(area.children) } : area)
  return [{ value: '', label: '全部' }, ...listed]
}

export const provinceOptions = getDataByCode(CHINA)

export const provinceAndCityData = provinceOptions.map(province => withChildren(province, citiesOf(province.value)))

/** Provinces, cities and districts. */
export const regionData = provinceAndCityData.map(province => withChildren(
  province,
  (province.children ?? []).map(city => withChildren(city, districtsOf(city.value))),
))

/** The same trees with "全部" at the head of every list. */
export const provinceAndCityDataPlus = withAll(provinceAndCityData)
export const regionDataPlus = withAll(regionData)

/** The places from the province down to the one with the code. */
export function pathTo(code: string, areas = regionData): Area[] {
  for (const area of areas) {
    if (area.value === code)
      return [area]
    const below = pathTo(code, area.children ?? [])
    if (below.length)
      return [area, ...below]
  }
  return []
}

/** The codes from the province down to a place of the given level, 1 to 3. */
export function getRealCode(code: string, level: number): string[] {
  const path = pathTo(code)
  return path.length === level ? path.map(({ value }) => value) : []
}

export function getTextByCode(code?: string): string {
  if (!code)
    return ''
  if (isDistrictsNode(code))
    return DISTRICTS
  const parent = code.endsWith('0000') ? CHINA : code.endsWith('00') ? provinceOf(code) : cityOf(code)
  return table[parent]?.[code] ?? ''
}
