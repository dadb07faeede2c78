import type { Engine } from './engine'

type Listener = (event: never) => void

/** Events of the native side, as the app listens to them. */
export class Events {
  private readonly listeners = new Map<string, Listener[]>()

  constructor(private readonly engine: Engine) {}

  readonly on = (name: string, listener: Listener): void => {
    this.listeners.set(name, [...this.listeners.get(name) ?? [], listener])
  }

  readonly off = (name: string, listener: Listener): void => {
    this.listeners.set(name, this.listeners.get(name)?.filter(other => other !== listener) ?? [])
  }

  emit(name: string, event: object = {}): void {
    this.listeners.get(name)?.forEach(listener => this.engine.call(listener, event))
  }
}
