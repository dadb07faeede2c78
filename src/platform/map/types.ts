/** Degrees in GCJ-02, like everything on a map. */
export interface Point {
  latitude: number
  longitude: number
}

/** What a map is told to show. Each new record moves it, also back to where it was before the user dragged it. */
export interface MapView extends Point {
  /** The zoom level; without one the map keeps the user's. */
  scale?: number
}

export interface MapLabel {
  text: string
  color: string
  bgColor: string
  /** Pixels from the point to the label's top left corner. */
  x: number
  y: number
}

export interface MapMarker extends Point {
  /** A marker that comes again under its id is moved, not drawn anew. */
  id: number | string
  /** Stands on the point with the middle of its lower edge, or with its centre. */
  icon?: { path: string, width: number, height: number, isCentred?: boolean }
  label?: MapLabel
}

export interface MapContent {
  view: MapView
  markers: MapMarker[]
  track: Point[]
}

export const USUAL_SCALE = 14
export const TRACK_LOOK = { color: '#009dff', width: 10 }
