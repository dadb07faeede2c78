/** Names this app to the map app that asks for it. Routes open without it too, where the map app allows that. */
export const MAP_REFERER_KEY: string = import.meta.env.VITE_MAP_REFERER_KEY || ''
