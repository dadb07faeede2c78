/** Work that runs for as long as a user is logged in, such as a periodic report. */
interface SessionTask {
  /** Called after every complete login and tenant switch; starts afresh if it runs already. */
  start: () => void
  stop: () => void
}

/** Areas that have such work add it here when the app starts. */
export const sessionTasks = new Set<SessionTask>()
