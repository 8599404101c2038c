import type { Component } from 'vue'

// Screens are the files with a small first letter. Components of one area may lie beside them, with a capital.
export const screens = import.meta.glob<{ default: Component }>([
  './pages/**/[a-z]*.vue',
  '!./pages/login/**',
])
