import type { AsyncComponentLoader, Component } from 'vue'
import { defineAsyncComponent } from 'vue'

/** A component whose script is loaded when a page first shows it. No `delay`: that needs a timer, which Vue doesn't have on Android. */
export function lateComponent<Late extends Component>(loader: AsyncComponentLoader<Late>): Late {
  return defineAsyncComponent({ loader, delay: 0 })
}
