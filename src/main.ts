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
 * The first screens don't wait for the list of all others, which is larger than these screens. Login is part of the
 * first file: a dozen small files would take longer.
 */
const entrance: Record<string, () => Promise<{ default: Component }>> = {
  'pages/login/index': () => Promise.resolve({ default: Login }),
  'pages/index/index': () => import('./pages/index/index.vue'),
  'pages/driver/index': () => import('./pages/driver/index.vue'),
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
