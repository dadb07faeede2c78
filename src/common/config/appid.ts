import manifest from '@/manifest.json'

/** The app's identifier in the app kit's registry. */
export const { appid } = manifest
