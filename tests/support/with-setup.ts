import { createRenderer, h } from 'vue'

const nothing = () => null
const { createApp } = createRenderer<object, object>({
  createElement: () => ({}),
  createText: () => ({}),
  createComment: () => ({}),
  setText: nothing,
  setElementText: nothing,
  insert: nothing,
  remove: nothing,
  patchProp: nothing,
  parentNode: nothing,
  nextSibling: nothing,
})

/** Runs a composable inside a component that draws nothing. */
export function withSetup<T>(composable: () => T): { result: T, unmount: () => void } {
  let result!: T
  const app = createApp({
    setup() {
      result = composable()
      return () => h('view')
    },
  })
  app.mount({})
  return { result, unmount: () => app.unmount() }
}
