import { parseArgs } from 'node:util'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { secureHeaders } from 'hono/secure-headers'
import { api } from './http'
import './routes'
import { addSampleData } from './sampleData'
import { addSampleTasks } from './sampleDocuments'
import { fixedCode } from './sessions'
import { openStore, saveNow } from './store'

const { values: options } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT ?? '8080' },
    data: { type: 'string', default: '.data/company.json' },
    fresh: { type: 'boolean', default: false },
    /** Keeps the records in memory only: they are gone after this run. */
    memory: { type: 'boolean', default: false },
    /** Adds this many tasks for the first approver, to measure long lists. */
    tasks: { type: 'string', default: '0' },
  },
})

openStore(options.memory ? undefined : options.data, options.fresh)
addSampleData()
addSampleTasks(Number(options.tasks))

const app = new Hono()
app.use(compress())
app.route('/trans-api', api)
// An unknown request is answered with an error, not with a page of the app.
app.all('/trans-api/*', context => {
  const msg = `没有接口 ${context.req.method} ${context.req.path.replace('/trans-api/', '')}`
  console.warn(msg)
  return context.json({ code: 404, msg }, 404)
})
// A built file gets a new name when its content changes, so phones may keep it for a year.
const keepForAYear = 'max-age=31536000, immutable'
app.use(
  '/assets/*',
  serveStatic({ root: 'dist', onFound: (_, context) => context.header('cache-control', keepForAYear) }),
)
app.use(
  secureHeaders({
    contentSecurityPolicy: {
      defaultSrc: ["'self'"],
      // Records link to pictures and pages of any host. The app shows such pages in a sandboxed frame.
      imgSrc: ["'self'", 'data:', 'blob:', 'http:', 'https:'],
      frameSrc: ["'self'", 'blob:', 'http:', 'https:'],
      fontSrc: ["'self'", 'data:'],
      styleSrc: ["'self'", "'unsafe-inline'"],
      objectSrc: ["'none'"],
      baseUri: ["'none'"],
    },
  }),
)
app.use(serveStatic({ root: 'dist' }))

const server = serve({ fetch: app.fetch, port: Number(options.port), hostname: '127.0.0.1' }, ({ port }) => {
  console.log(`工作台: http://127.0.0.1:${port}`)
  const code = fixedCode ? `验证码 ${fixedCode}` : '验证码会显示在这里'
  console.log(`用手机号 13800000001（林晓，员工）或 13800000011（马强，司机）登录，${code}`)
})

server.once('error', (failure: NodeJS.ErrnoException) => {
  if (failure.code !== 'EADDRINUSE') throw failure
  console.error(`端口 ${options.port} 已被占用，请用 --port 另选一个`)
  process.exit(1)
})

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => {
    saveNow()
    process.exit(0)
  })
}
