import type { Plugin } from 'vite'
import { loadEnv } from 'vite'
import { SAMPLE_ACCOUNT } from '../../backend/areas/voice/account'

/** A development build without a dictation account of its own gets the one that the development back end knows. */
export function sampleDictation(): Plugin {
  return {
    name: 'sample-dictation',
    enforce: 'pre',
    config(_, { mode }) {
      const settings = loadEnv(mode, process.cwd())
      if (settings.VITE_ENV !== 'dev' || settings.VITE_DICTATION_HOST || settings.VITE_DICTATION_APP_ID)
        return
      process.env.VITE_DICTATION_APP_ID = SAMPLE_ACCOUNT.appId
      process.env.VITE_DICTATION_API_KEY = SAMPLE_ACCOUNT.apiKey
      process.env.VITE_DICTATION_API_SECRET = SAMPLE_ACCOUNT.apiSecret
    },
  }
}
