/** The phone that the rig pretends to be. */

export type System = 'Android' | 'iOS'

export const SCREEN = { width: 390, height: 844, scale: 2 }

/** Heights of what the system draws over the app. Android's bar at the bottom covers nothing: the app ends above it. */
const EDGES = {
  Android: { top: 24, bottom: 0 },
  iOS: { top: 47, bottom: 34 },
}

export type Insets = ReturnType<typeof insetsOf>

export function insetsOf(system: System) {
  const { top, bottom } = EDGES[system]
  return { top, bottom, left: 0, right: 0, deviceTop: top, deviceBottom: bottom, deviceLeft: 0, deviceRight: 0 }
}

export const POSITION = { latitude: 28.2, longitude: 112.9 }
export const ADDRESS = { province: '湖南省', city: '长沙市' }
