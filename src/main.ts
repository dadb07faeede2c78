// Comes first: all other modules may call what the polyfills add.
import './platform/polyfills'
import { createPinia } from 'pinia'
import { createSSRApp } from 'vue'
import App from './App.vue'
import { pageMixin } from './composables/pageMixin'
import { helpers } from './helpers'
import { isWeb, systemInfo } from './platform/system'

export function createApp() {
  // Reads the device's data while the page is still empty: later, a browser would first have to lay the page out.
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
