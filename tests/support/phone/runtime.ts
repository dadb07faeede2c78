import type { System } from '../../phone/rig/device'
import type { Screen } from './screen'
import { existsSync } from 'node:fs'
import { setTimeout as sleep } from 'node:timers/promises'
import { Engine } from '../../phone/rig/engine'
import { frameworkScript } from '../../phone/rig/framework'
import { Native } from './native'
import { Network } from './network'
import { Windows } from './windows'

export interface RuntimeOptions {
  screen: Screen
  /** Address of the development back end. */
  backEnd: string
  system: System
  /** The phone build. */
  folder: string
  /** Whatever has gone wrong in either layer. */
  errors: string[]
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
 * real ones: the script runs in a bare engine, and each web view is a frame of a browser page.
 */
export class Runtime {
  readonly engine: Engine
  readonly network: Network
  readonly windows: Windows
  readonly native: Native
  private lastHeard = 0

  constructor({ screen, backEnd, system, folder, errors }: RuntimeOptions) {
    if (!existsSync(`${folder}/app-service.js`))
      throw new Error(`No phone build in ${folder}: npm run build:test-app`)
    const fail = (error: string) => void (errors.includes(error) || errors.push(error))
    this.engine = new Engine(fail)
    this.network = new Network(screen.page, backEnd, fail)
    this.windows = new Windows({
      screen,
      folder,
      engine: this.engine,
      fail,
      hear: message => this.hear(message),
      feel: tap => this.native.feel(tap),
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
    await this.rest(SETTLE_PATIENCE)
    await this.windows.top?.checkStyles()
  }

  async rest(patience: number): Promise<void> {
    const asked = Date.now()
    let lastBusy = asked
    while (Date.now() - Math.max(lastBusy, this.lastHeard) < QUIET && Date.now() - asked < patience) {
      await sleep(POLL)
      if (this.engine.isBusy || this.network.isBusy || this.windows.isBusy)
        lastBusy = Date.now()
    }
  }

  stop(): void {
    this.engine.stop()
    this.windows.switchOff()
  }

  private hear(message: { data: unknown } | { native: string }): void {
    this.lastHeard = Date.now()
    if ('native' in message)
      this.native.calls.push({ name: message.native, args: [] })
    else
      this.native.events.emit('plusMessage', message)
  }
}
