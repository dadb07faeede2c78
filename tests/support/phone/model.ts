/** The phone that the rig pretends to be. */

export type System = 'Android' | 'iOS'

export const SCREEN = { width: 390, height: 844, scale: 2 }

/** Heights of what the system draws around a page. */
export const BARS = { status: 24, title: 44, tabs: 50 }

export const INSETS = { top: BARS.status, bottom: 0, left: 0, right: 0, deviceTop: BARS.status, deviceBottom: 0, deviceLeft: 0, deviceRight: 0 }

export const POSITION = { latitude: 28.2, longitude: 112.9 }
