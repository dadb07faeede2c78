import type { Plugin } from 'vite'

/** The web build talks to the address that served it. A phone app has no such address, so its build fails unless one is set. */
export function needsHost(): Plugin {
  return {
    name: 'needs-host',
    apply: () => process.env.UNI_PLATFORM === 'app',
    configResolved({ env }) {
      const environment = String(env.VITE_ENV || 'pro').replace(/^prod$/, 'pro')
      const setting = `VITE_${environment.toUpperCase()}_HOST`
      if (!/^https?:\/\/[^/]/.test(env[setting] ?? '')) {
        throw new Error(
          `The phone app would reach no server: set ${setting} to the address of its back end, such as https://erp.example.com. `
          + 'For the sample back end, see "On a phone" in the README.',
        )
      }
    },
  }
}
