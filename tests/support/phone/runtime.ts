import type { System } from './model'
import type { Screen } from './screen'
import { existsSync } from 'node:fs'
import { setTimeout as sleep } from 'node:timers/promises'
import { Engine } from './engine'
import { frameworkScript } from './framework'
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

const POLL = 5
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
  /** Messages of the views so far. */
  private heard = 0

  constructor({ screen, backEnd, system, folder, errors }: RuntimeOptions) {
    if (!existsSync(`${folder}/app-service.js`))
      throw new Error(`No phone build in ${folder}: npm run build:test-app`)
    const fail = (error: string) => void (errors.includes(error) || errors.push(error))
    this.engine = new Engine(fail)
    this.network = new Network(screen.page, backEnd, fail)
    this.windows = new Windows({
      screen,
      system,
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
    return this.engine.framework.uni
  }

  /** All that a phone does before it runs the app's script. */
  async boot(): Promise<void> {
    const { engine, native, windows } = this
    const { plus, weex } = native
    const register = (_: string, { create }: ConfigService) => Object.assign(engine.framework, create(0, { weex }).instance)
    Object.assign(engine.framework, { plus, weex, service: { register } })
    await windows.top.ready()
    engine.runFramework(`${windows.folder}/app-config-service.js`)
    engine.runFramework(frameworkScript())
    // Part of the native base, not of the framework's package.
    Object.assign(this.uni, { createRequestPermissionListener: () => native.noting('permissionListener') })
  }

  runApp(): void {
    this.engine.runApp(`${this.windows.folder}/app-service.js`)
  }

  /** Waits until the app has had its answers, and has drawn them. */
  async settled(): Promise<void> {
    await this.rest(SETTLE_PATIENCE)
    await this.windows.top?.checkStyles()
  }

  /** Until neither script nor views have anything left to do, nor to tell each other. */
  async rest(patience: number): Promise<void> {
    const end = Date.now() + patience
    let heard: number
    do {
      while (this.isBusy && Date.now() < end)
        await sleep(POLL)
      heard = this.heard
      await Promise.race([this.windows.top?.drawn(), sleep(end - Date.now(), undefined, { ref: false })])
    } while ((this.isBusy || heard !== this.heard) && Date.now() < end)
  }

  private get isBusy(): boolean {
    return this.engine.isBusy || this.network.isBusy || this.windows.isBusy
  }

  stop(): void {
    this.engine.stop()
    this.windows.switchOff()
  }

  private hear(message: { data: unknown } | { native: string }): void {
    this.heard++
    if ('native' in message)
      this.native.calls.push({ name: message.native, args: [] })
    else
      this.native.events.emit('plusMessage', message)
  }
}
