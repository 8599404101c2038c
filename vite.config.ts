import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'

const serverPort = Number(process.env.PORT ?? 8080)

/**
 * The kit's styles arrive with its controls, in any order. In layers the app's own styles count before them, and
 * those of a dialog before those of the popup that it is.
 */
const kitLayers: Plugin = {
  name: 'kit-layers',
  enforce: 'pre',
  transform(code, id) {
    if (!/\/vant\/.*\.css/.test(id)) return
    return `@layer ${/\/(popup|style)\//.test(id) ? 'kit-base' : 'kit'} {${code}}`
  },
}

export default defineConfig({
  // <van-…> tags bring their own code and styles into the chunk that uses them.
  plugins: [
    // Everything here is written with `setup`: what other ways need doesn't have to be loaded.
    vue({ features: { optionsAPI: false } }),
    kitLayers,
    components({ dirs: [], resolvers: [VantResolver()], dts: 'src/components.d.ts', syncMode: 'append' }),
  ],
  resolve: {
    alias: [
      { find: '@', replacement: fileURLToPath(new URL('src', import.meta.url)) },
      // The app draws its own icons: the kit's would bring a font of 27 KB with every popup.
      { find: /^.*\/icon\/index\.css$/, replacement: 'vant/es/style/base.css' },
    ],
  },
  server: { host: '127.0.0.1', proxy: { '/trans-api': `http://127.0.0.1:${serverPort}` } },
  build: {
    target: 'es2020',
    manifest: true,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 700, // charts and the editor, which load when they are needed
  },
  test: { include: ['src/**/*.test.ts', 'server/**/*.test.ts'], environment: 'jsdom' },
})
