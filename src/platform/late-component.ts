import type { AsyncComponentLoader, Component } from 'vue'
import { defineAsyncComponent } from 'vue'

/** A component whose script comes after the page stands. Without Vue's usual delay: on Android Vue has no timer for it. */
export function lateComponent<Late extends Component>(loader: AsyncComponentLoader<Late>): Late {
  return defineAsyncComponent({ loader, delay: 0 })
}
