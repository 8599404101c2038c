import { createPinia } from 'pinia'
import { createApp, type Component } from 'vue'
import { startStack, type Page } from '@/host'
import '@/style.css'
import App from './App.vue'
import Index from './Index.vue'

// Shows the shared parts of the screens in all their states. Each file in parts/ becomes a screen.
const parts = import.meta.glob<{ default: Component }>('./parts/*.vue')
const pages: Record<string, Page> = { parts: { title: '部件', hostBar: true } }
for (const file of Object.keys(parts)) pages[file.slice(2, -4)] = { title: file.slice(8, -4), hostBar: true }

startStack({
  pages,
  load: async path => (path === 'parts' ? async () => ({ default: Index }) : parts[`./${path}.vue`]),
  home: () => 'parts',
  entry: 'parts',
})
createApp(App).use(createPinia()).provide('pages', pages).mount('#app')
