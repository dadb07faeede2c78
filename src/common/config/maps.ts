/** Tells a map app which app opens a route in it. Without this key, the map app may refuse. */
export const MAP_REFERER_KEY: string = import.meta.env.VITE_MAP_REFERER_KEY || ''
