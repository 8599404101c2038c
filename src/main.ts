import { createPinia } from 'pinia'
import { createApp, type Component } from 'vue'
import App from './App.vue'
import { startStack } from './host'
import { pages } from './pages'
import Login from './pages/login/index.vue'
import { launch } from './start'
import { connectClients, home } from './store/signIn'
import './style.css'

/**
 * The login screen comes with the app itself: a dozen small files of its own would take longer. Whoever logs in
 * doesn't wait for the list of all other screens either, which is longer than what they see.
 */
const entrance: Record<string, () => Promise<{ default: Component }>> = {
  'pages/login/index': () => Promise.resolve({ default: Login }),
  'pages/login/code': () => import('./pages/login/code.vue'),
  'pages/login/register': () => import('./pages/login/register.vue'),
}
const load = async (path: string) => entrance[path] ?? (await import('./screens')).screens[`./${path}.vue`]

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
