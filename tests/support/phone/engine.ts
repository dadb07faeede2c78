import type { Context } from 'node:vm'
import { readFileSync } from 'node:fs'
import { inspect } from 'node:util'
import { createContext, runInContext, Script } from 'node:vm'
import { memoize } from 'es-toolkit'

/** What Node has, and the engine of an old Android phone has not. */
const AGEING = new Script(`{
  const remove = (owner, names) => names.split(' ').forEach(name => delete owner[name])
  remove(globalThis, 'Intl WebAssembly WeakRef FinalizationRegistry AggregateError Iterator')
  remove(Object, 'hasOwn groupBy')
  remove(Map, 'groupBy')
  remove(Promise, 'any withResolvers')
  remove(String.prototype, 'at replaceAll')
  remove(Array.prototype, 'at findLast findLastIndex toSorted toReversed toSpliced with')
  remove(Object.getPrototypeOf(Uint8Array.prototype), 'at findLast findLastIndex toSorted toReversed with')
  // Without Intl it knows no classes of letters. The build makes a call of every pattern that has some.
  const value = new Proxy(RegExp, {
    construct(RegExp, [source, flags]) {
      if (/\\\\p\\{/i.test(source))
        throw new SyntaxError('Invalid regular expression: /' + source + '/: Invalid property name')
      return new RegExp(source, flags)
    },
  })
  Object.defineProperty(globalThis, 'RegExp', { value, enumerable: false })
}`)

/** In ms. A shorter timer belongs to what is going on (a debounce, a page that opens), so the app counts as busy until it has run. */
const SOON = 500

/** The app may warn of a failure that it expects. It never expects one of these. */
const SLIPS = /\b(?:Type|Reference|Range|Syntax)Error\b/

type Task = (...args: never[]) => unknown

export function describe(value: unknown): string {
  return typeof value === 'string' ? value : (value as Error | undefined)?.stack ?? inspect(value)
}

/** The app is started many times, and read once. */
const scriptOf = memoize((path: string) => new Script(readFileSync(path, 'utf8'), { filename: path }))

/** ECMAScript with an `Array`, an `Object` and all else of its own. */
function createWorld(): Context {
  const world = createContext({})
  AGEING.runInContext(world)
  return world
}

/**
 * The bare script engine of a phone: ECMAScript, timers and a console. The framework and the app run in two
 * worlds, each with its own `Array` and `Object`. So whatever the app adds to their prototypes is missing in
 * what the framework hands out: pages, answers, stored values.
 */
export class Engine {
  readonly framework = createWorld()
  readonly app = createWorld()
  private readonly timers = new Map<number, { isSoon: boolean }>()
  private readonly parse: typeof JSON.parse = runInContext('JSON.parse', this.framework)
  private isStopped = false

  constructor(private readonly fail: (error: string) => void) {
    const line = (values: unknown[]) => values.map(describe).join(' ')
    Object.assign(this.framework, {
      setTimeout: (task: Task, ms?: number, ...args: never[]) => this.later(() => task(...args), ms),
      setInterval: (task: Task, ms?: number, ...args: never[]) => this.every(() => task(...args), ms),
      clearTimeout: (id: number) => this.cancel(id),
      clearInterval: (id: number) => this.cancel(id),
      console: {
        log() {},
        info() {},
        debug() {},
        warn: (...values: unknown[]) => SLIPS.test(line(values)) && fail(`console.warn: ${line(values)}`),
        error: (...values: unknown[]) => fail(`console.error: ${line(values)}`),
      },
    })
  }

  get isBusy(): boolean {
    return [...this.timers.values()].some(({ isSoon }) => isSoon)
  }

  runFramework(script: Script | string): void {
    (typeof script === 'string' ? scriptOf(script) : script).runInContext(this.framework)
  }

  /** As on a phone, the app finds the framework's globals among its own. */
  runApp(path: string): void {
    Object.assign(this.app, this.framework)
    scriptOf(path).runInContext(this.app)
  }

  /** Data as the phone hands it over: its objects are made in the framework's world. */
  fromPhone<T>(data: T): T {
    return data === undefined ? data : this.parse(JSON.stringify(data))
  }

  /** Calls into the app from outside; what it throws there is an error of the test. */
  call(task: Task | undefined, data?: unknown): void {
    if (this.isStopped)
      return
    try {
      task?.(this.fromPhone(data) as never)
    }
    catch (error) {
      this.fail(`script: ${describe(error)}`)
    }
  }

  /** Calls back as the native side does: never at once. */
  answer(task: Task | undefined, data?: unknown, ms?: number): void {
    this.later(() => this.call(task, data), ms)
  }

  stop(): void {
    this.isStopped = true
    for (const id of this.timers.keys())
      this.cancel(id)
  }

  private later(task: Task, ms = 0): number {
    const id = Number(setTimeout(() => {
      this.timers.delete(id)
      this.call(task)
    }, ms))
    this.timers.set(id, { isSoon: ms < SOON })
    return id
  }

  private every(task: Task, ms = 0): number {
    const id = Number(setInterval(() => this.call(task), ms))
    this.timers.set(id, { isSoon: false })
    return id
  }

  private cancel(id: number): void {
    if (this.timers.delete(id))
      clearTimeout(id)
  }
}
