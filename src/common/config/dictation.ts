/** The installation's account with a dictation service. */
export interface DictationAccount {
  /** Empty: the address that served the app. */
  host: string
  appId: string
  apiKey: string
  apiSecret: string
}

export const DICTATION: DictationAccount = {
  host: import.meta.env.VITE_DICTATION_HOST || '',
  appId: import.meta.env.VITE_DICTATION_APP_ID || '',
  apiKey: import.meta.env.VITE_DICTATION_API_KEY || '',
  apiSecret: import.meta.env.VITE_DICTATION_API_SECRET || '',
}

export const HAS_DICTATION = Boolean(DICTATION.appId && DICTATION.apiKey && DICTATION.apiSecret)
