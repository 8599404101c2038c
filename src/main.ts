import { createPinia } from 'pinia'
import { createApp, type Component } from 'vue'
import App from './App.vue'
import { startStack } from './host'
import { pages } from './pages'
import { launch } from './start'
import { connectClients, home } from './store/signIn'
import './style.css'

// Screens are the files that begin with a small letter; parts that only one area uses may lie beside them.
const screens = import.meta.glob<{ default: Component }>('./pages/**/[a-z]*.vue')

const app = createApp(App).use(createPinia())
connectClients()
launch()
startStack({
  pages,
  load: path => screens[`./${path}.vue`],
  home,
  entry: home(),
})
app.mount('#app')
