import { expect, it } from 'vitest'
import { MAP_APPS } from './map-apps'

const route = { latitude: 0, longitude: '121.47', name: 'A&B超市#1', mode: 3 }
const [tencent, amap, baidu] = MAP_APPS

it('leads Android to the point, and a name can\'t cut the link', () => {
  expect(tencent.android(route)).toContain('&tocoord=0,121.47&to=A%26B超市%231&type=bike&referer=')
  expect(amap.android(route)).toBe('amapuri://route/plan/?dlat=0&dlon=121.47&dname=A%26B超市%231&sourceApplication=kxmart&dev=0&t=3')
  expect(baidu.android(route)).toBe('baidumap://map/direction?destination=name:A%26B超市%231|latlng:0,121.47&coord_type=gcj02&mode=riding&src=andr.vorlatek.kxmart')
})

it('encodes the whole name for iOS, which opens no link with Chinese in it', () => {
  const name = encodeURIComponent(route.name)
  expect(tencent.ios(route)).toContain(`&to=${name}&type=bike`)
  expect(tencent.ios({ ...route, name: '' })).toContain(`&to=${encodeURIComponent('已选择的位置')}&`)
  expect(amap.ios(route)).toBe(`iosamap://path?dlat=0&dlon=121.47&dname=${name}&sourceApplication=kxmart&dev=0&t=3`)
  expect(baidu.ios(route)).toContain(`destination=${encodeURIComponent(`name:${route.name}|latlng:0,121.47`)}&coord_type`)
})
