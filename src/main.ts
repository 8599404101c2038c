import { createPinia } from 'pinia'
import { createApp, type Component } from 'vue'
import App from './App.vue'
import { startStack } from './host'
import { pages } from './pages'
import { launch } from './start'
import { connectClients, home } from './store/signIn'
import './style.css'

/** Whoever logs in doesn't wait for the list of all other screens, which is longer than what they see. */
const entrance = import.meta.glob<{ default: Component }>('./pages/login/[a-z]*.vue')
const load = async (path: string) =>
  entrance[`./${path}.vue`] ?? (await import('./screens')).screens[`./${path}.vue`]

const app = createApp(App).use(createPinia())
connectClients()
launch()
startStack({
  pages,
  load,
  home,
  entry: home(),
})
app.mount('#app')
