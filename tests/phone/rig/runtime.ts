import type { Browser } from '@playwright/test'
import type { System } from './device'
import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { Engine } from './engine'
import { frameworkScript } from './framework'
import { Native } from './native'
import { Network } from './network'
import { Windows } from './windows'

export interface RuntimeOptions {
  browser: Browser
  /** Address of the development back end. */
  backEnd: string
  system?: System
  /** The phone build. */
  folder?: string
}

interface ConfigService {
  create: (id: number, host: { weex: object }) => { instance: object }
}

const POLL = 20
/** A view answers a change a frame or two later. */
const QUIET = 120
/** A page that animates or counts down is never quiet. */
const SETTLE_PATIENCE = 8000

/**
 * The phone build without a phone. The script, the styles and the framework's runtimes are the
 * real ones: the script runs in a bare engine, and each web view is a browser page.
 */
export class Runtime {
  /** Whatever has gone wrong in either layer. A test that expects something takes it out. */
  readonly errors: string[] = []
  readonly engine: Engine
  readonly network: Network
  readonly windows: Windows
  readonly native: Native
  private lastHeard = 0

  constructor({ browser, backEnd, system = 'Android', folder = 'dist/test/app' }: RuntimeOptions) {
    if (!existsSync(`${folder}/app-service.js`))
      throw new Error(`No phone build in ${folder}: npm run build:test-app`)
    const fail = (error: string) => void (this.errors.includes(error) || this.errors.push(error))
    this.engine = new Engine(fail)
    this.network = new Network(backEnd, fail)
    this.windows = new Windows({
      browser,
      folder: resolve(folder),
      system,
      engine: this.engine,
      network: this.network,
      fail,
      hear: message => this.hear(message),
    })
    this.native = new Native(system, this.engine, this.windows, this.network)
  }

  /** The app's own `uni`. */
  get uni(): Uni {
    return this.engine.globals.uni
  }

  /** All that a phone does before it runs the app's script. */
  async boot(): Promise<void> {
    const { engine, native, windows } = this
    const { plus, weex } = native
    const register = (_: string, { create }: ConfigService) => Object.assign(engine.globals, create(0, { weex }).instance)
    Object.assign(engine.globals, { plus, weex, service: { register } })
    await windows.top.ready()
    engine.runFile(`${windows.folder}/app-config-service.js`)
    engine.run(frameworkScript())
    // Part of the native base, not of the framework's package.
    Object.assign(this.uni, { createRequestPermissionListener: () => native.noting('permissionListener') })
  }

  runApp(): void {
    this.engine.runFile(`${this.windows.folder}/app-service.js`)
  }

  /** Waits until the app has had its answers, and has drawn them. */
  async settled(): Promise<void> {
    const asked = Date.now()
    let lastBusy = asked
    while (Date.now() - Math.max(lastBusy, this.lastHeard) < QUIET && Date.now() - asked < SETTLE_PATIENCE) {
      await sleep(POLL)
      if (this.engine.isBusy || this.network.isBusy || this.windows.isBusy)
        lastBusy = Date.now()
    }
    await this.windows.top?.checkStyles()
  }

  async stop(): Promise<void> {
    this.engine.stop()
    await this.windows.close()
  }

  private hear(message: { data: unknown } | { native: string }): void {
    this.lastHeard = Date.now()
    if ('native' in message)
      this.native.calls.push({ name: message.native, args: [] })
    else
      this.native.events.emit('plusMessage', message)
  }
}
