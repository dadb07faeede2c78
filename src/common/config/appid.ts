import manifest from '@/manifest.json'

/** The id under which the app is registered with uni-app. */
export const { appid } = manifest
