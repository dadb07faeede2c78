import { MAP_REFERER_KEY } from '@/common/config/maps'

interface Route {
  latitude: number | string
  longitude: number | string
  name: string
  /** 0 by car, 1 by public transport, 2 on foot, 3 by bicycle. */
  mode: number
}

export interface MapApp {
  name: string
  /** Its number in the App Store. */
  storeId: string
  android: (route: Route) => string
  ios: (route: Route) => string
}

const TENCENT_MODES = ['drive', 'bus', 'walk', 'bike']
const BAIDU_MODES = ['driving', 'transit', 'walking', 'riding']

/** Android's map apps show a name as it stands in the link. So only the characters that would break the link are encoded. */
function plain(name: string): string {
  return name.replace(/[%&#+]/g, encodeURIComponent)
}

function tencent({ latitude, longitude, mode }: Route, name: string): string {
  return `qqmap://map/routeplan?fromcoord=CurrentLocation&tocoord=${latitude},${longitude}&to=${name}`
    + `&type=${TENCENT_MODES[mode]}&referer=${MAP_REFERER_KEY}`
}

function amap(start: string, { latitude, longitude, mode }: Route, name: string): string {
  return `${start}?dlat=${latitude}&dlon=${longitude}&dname=${name}&sourceApplication=kxmart&dev=0&t=${mode}`
}

function baidu(system: string, destination: string, mode: number): string {
  return `baidumap://map/direction?destination=${destination}&coord_type=gcj02&mode=${BAIDU_MODES[mode]}&src=${system}.vorlatek.kxmart`
}

export const MAP_APPS: MapApp[] = [
  {
    name: '腾讯地图',
    storeId: '481623196',
    android: route => tencent(route, plain(route.name)),
    ios: route => tencent(route, encodeURIComponent(route.name || '已选择的位置')),
  },
  {
    name: '高德地图',
    storeId: '461703208',
    android: route => amap('amapuri://route/plan/', route, plain(route.name)),
    ios: route => amap('iosamap://path', route, encodeURIComponent(route.name)),
  },
  {
    name: '百度地图',
    storeId: '452186370',
    android: ({ name, latitude, longitude, mode }) =>
      baidu('andr', `name:${plain(name)}|latlng:${latitude},${longitude}`, mode),
    ios: ({ name, latitude, longitude, mode }) =>
      baidu('ios', encodeURIComponent(`name:${name}|latlng:${latitude},${longitude}`), mode),
  },
]
