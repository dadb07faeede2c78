import type { Plugin } from 'vite'

const ENVIRONMENTS = ['pro', 'pre', 'uat', 'sit', 'dev']

/**
 * Stops a build whose settings would leave the app without its back end: nobody would notice before the first login.
 * The web build needs no address, as it talks to the one that served it. A phone app has no such address.
 */
export function needsHost(): Plugin {
  return {
    name: 'needs-host',
    configResolved({ env }) {
      const environment = String(env.VITE_ENV || 'pro').replace(/^prod$/, 'pro')
      if (!ENVIRONMENTS.includes(environment))
        throw new Error(`VITE_ENV is "${environment}", but must be one of these: ${ENVIRONMENTS.join(', ')}.`)

      const setting = `VITE_${environment.toUpperCase()}_HOST`
      const host = env[setting] ?? ''
      const isApp = process.env.UNI_PLATFORM === 'app'
      if (isApp && !host) {
        throw new Error(
          `The phone app would reach no server: set ${setting} to the address of its back end, such as https://erp.example.com. `
          + 'For the sample back end, see "On a phone" in the README.',
        )
      }
      // For the web build, a path leads to the host that served it.
      const address = isApp ? /^https?:\/\/[^/\s]\S*$/ : /^(?:https?:\/\/[^/\s]|\/)\S*$/
      if (host && !address.test(host))
        throw new Error(`${setting} is "${host}", but must begin with https:// or http://, and have no spaces.`)
    },
  }
}
