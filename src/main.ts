// Before everything that may call them.
import './platform/polyfills'
import { createPinia } from 'pinia'
import { createSSRApp } from 'vue'
import App from './App.vue'
import { pageMixin } from './composables/pageMixin'
import { helpers } from './helpers'
import { isWeb, systemInfo } from './platform/system'

export function createApp() {
  // Asked for while the page is empty: later, a browser has to lay it out for the answer.
  if (isWeb())
    systemInfo()
  const app = createSSRApp(App)
  app.use(createPinia())
  app.mixin(pageMixin)
  app.config.globalProperties.$app = helpers
  // A component that ends up in a log line or an event would drag the whole page along.
  app.config.globalProperties.toJSON = () => undefined
  return { app }
}
