import dayjs from 'dayjs'

interface TimerTask<Param = unknown> {
  /** A task chained again under the same id replaces the earlier one. */
  id?: string | number
  func?: (param: Param) => void
  param?: Param
  /** Milliseconds before a delayed run. */
  delay?: number
  /** Least milliseconds between two runs in the loop. */
  interval?: number
}

interface LoopTask {
  id: string
  interval: number
  run: () => void
  execTime?: number
}

const TICK = 1000

let tasks: LoopTask[] = []
let nextTick: ReturnType<typeof setTimeout> | undefined

/** Milliseconds since 1970, or whole seconds. */
export function getStamp(inMilliseconds = true): number {
  return inMilliseconds ? Date.now() : Math.trunc(Date.now() / 1000)
}

function joined(parts: string[], separator: string, units: string): string {
  return separator === 'text' ? parts.map((part, i) => part + units[i]).join('') : parts.join(separator && `[${separator}]`)
}

function dateForm(pad: boolean, separator: string): string {
  return joined(pad ? ['YYYY', 'MM', 'DD'] : ['YYYY', 'M', 'D'], separator, '年月日')
}

/** The local date and time, as 2024-03-05 09:07:02; the separator "text" writes 年月日 and 时分秒. */
export function getDateTime(padDate = true, dateSeparator = '-', padTime = true, timeSeparator = ':'): string {
  const time = joined(padTime ? ['HH', 'mm', 'ss'] : ['H', 'm', 's'], timeSeparator, '时分秒')
  return dayjs().format(`${dateForm(padDate, dateSeparator)} ${time}`)
}

export function getYearMonthDate(pad = true, separator = '-'): string {
  return dayjs().format(dateForm(pad, separator))
}

function toList<T>(items: T | T[]): T[] {
  return Array.isArray(items) ? items : [items]
}

function runnerOf<Param>({ func, param }: TimerTask<Param>): () => void {
  return () => func?.((param ?? '') as Param)
}

/** Without a task the loop rests. */
function arm(): void {
  clearTimeout(nextTick)
  nextTick = tasks.length ? setTimeout(start, TICK) : undefined
}

/** Runs the due tasks of the loop, now and once a second from now on. */
export function start(): void {
  const now = getStamp()
  // Armed before any task runs: a task that fails ends this tick, not the loop.
  arm()

  for (const task of tasks) {
    if (task.execTime !== undefined && now - task.execTime < task.interval)
      continue
    task.run()
    task.execTime = now
  }
}

/** Adds tasks to the loop. */
export function chain<Param>(added: TimerTask<Param> | TimerTask<Param>[]): void {
  for (const task of toList(added)) {
    const id = String(task.id ?? getStamp())
    const interval = Math.trunc(task.interval ?? TICK)
    remove(id)
    // A new list each time: the tick that is running goes on over the one it began with.
    tasks = [...tasks, { id, interval: interval >= 0 ? interval : TICK, run: runnerOf(task) }]
  }
  if (nextTick === undefined)
    arm()
}

export function remove(ids: string | number | (string | number)[]): void {
  const removed = toList(ids).map(String)
  tasks = tasks.filter(task => !removed.includes(task.id))
}

/** Runs each task once, after its own delay and outside the loop. */
export function delay<Param>(delayed: TimerTask<Param> | TimerTask<Param>[]): void {
  for (const task of toList(delayed))
    setTimeout(runnerOf(task), Math.trunc(task.delay ?? 0) || 0)
}
