import type { Component } from 'vue'

// Screens are the files that begin with a small letter; parts that only one area uses may lie beside them.
export const screens = import.meta.glob<{ default: Component }>([
  './pages/**/[a-z]*.vue',
  '!./pages/login/**',
])
