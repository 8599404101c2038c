import { Hono, type Context } from 'hono'
import type { User } from './people'
import { cutReply } from './replies'

/** What a route answers with: the fields of the reply beside "code" and "msg". */
export type Reply = Record<string, unknown> | void

export type Fields = Record<string, unknown>

export interface Call {
  /** Who asks. Routes marked `open` are also called without a session: read `user` only in the others. */
  user: User
  token: string
  /** Path parameters. */
  params: Record<string, string>
  /** The query's texts. */
  query: Record<string, string>
  /** The body's fields, whether it came as JSON or as a form; a list for a JSON list. */
  body: Fields
  /** The files of a multipart body by field name. */
  files: (field: string) => File[]
  context: Context
}

type Handler = (call: Call) => Reply | Promise<Reply>
export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

/** A business refusal: HTTP 200 with its own code in the body. */
class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

export function refuse(message: string, code?: number): never {
  throw new Refusal(message, code)
}

export const api = new Hono()

/** What drivers' screens ask for. The rest is the staff's. */
const haulage = /^(trans|common|logout|app\/(login|sysUser)|datamanager\/version)\b/

let findSession: (token: string) => User | undefined = () => undefined
export function authenticateWith(find: typeof findSession): void {
  findSession = find
}

interface RouteOptions {
  /** Answers without a session too. */
  open?: boolean
  /** Answers a disabled account too. */
  disabled?: boolean
}

/**
 * Registers a route below "trans-api/". Named paths stand before "/:id" in the code:
 * the first that matches answers.
 */
export function route(method: Method, path: string, handler: Handler, options: RouteOptions = {}): void {
  const request = `${method} ${path.replace(/:\w+(\{.*?\})?/g, '{id}')}`
  api.on(method, `/${path}`, async context => {
    try {
      const size = Number(context.req.header('content-length') ?? 0)
      const isFile = context.req.header('content-type')?.startsWith('multipart/')
      if (size > (isFile ? 50 : 2) * 1024 ** 2) refuse('提交的内容过大', 413)
      const token = (context.req.header('authorization') ?? '').replace(/^Bearer /, '')
      const user = findSession(token)
      if (!user && !options.open) refuse('登录已失效，请重新登录', 401)
      if (user?.status === 1 && !options.open && !options.disabled) refuse('您的账户已被禁用', 401)
      if (user?.userType === '02' && !haulage.test(path)) refuse('您没有该权限')
      const { body, files } = await readBody(context)
      const reply = await handler({
        user: user as User,
        token,
        params: context.req.param() as Record<string, string>,
        query: context.req.query(),
        body,
        files,
        context,
      })
      // Where there is nothing to list, the company's server sends no list.
      const isNothing = Array.isArray(reply?.data) && !reply.data.length
      const { msg = '操作成功', ...whole } = { ...reply, ...(isNothing && { data: undefined }) }
      const isTest = context.req.header('x-whole-reply') !== undefined
      return context.json({ code: 200, msg, ...(isTest ? whole : cutReply(request, whole)) })
    } catch (failure) {
      if (failure instanceof Refusal) {
        const { code, message: msg } = failure
        return context.json({ code, msg }, code === 400 || code === 413 ? code : 200)
      }
      console.error(`${method} ${path}`, failure)
      return context.json({ code: 500, msg: '服务器内部错误' }, 500)
    }
  })
}

/** What can't be read, or is nested beyond all use, is the sender's fault. */
function parse(text: string): Fields {
  const depth = (value: unknown, level = 0): number =>
    value && typeof value === 'object' && level <= 20
      ? Math.max(level, ...Object.values(value).map(each => depth(each, level + 1)))
      : level
  let body: unknown
  try {
    body = text ? JSON.parse(text) : {}
  } catch {
    refuse('请求格式有误', 400)
  }
  if (!body || typeof body !== 'object' || depth(body) > 20) refuse('请求格式有误', 400)
  return body as Fields
}

async function readBody(context: Context): Promise<Pick<Call, 'body' | 'files'>> {
  const type = context.req.header('content-type') ?? ''
  const none = () => []
  if (context.req.method === 'GET') return { body: {}, files: none }
  if (type.includes('application/json')) {
    return { body: parse(await context.req.text()), files: none }
  }
  if (!type.includes('form')) return { body: {}, files: none }
  const form = await context.req.formData()
  const body: Fields = {}
  for (const [key, value] of form) if (typeof value === 'string') body[key] = value
  return { body, files: field => form.getAll(field).filter(value => value instanceof File) }
}

/** One page of a list, in the form that paged tables are answered with. */
export function page<T, Shown = T>(
  rows: T[],
  query: Record<string, string>,
  view?: (row: T) => Shown,
): { rows: Shown[]; total: number } {
  const size = Number(query.pageSize) || 10
  const from = ((Number(query.pageNum) || 1) - 1) * size
  const onPage = rows.slice(from, from + size)
  return { rows: view ? onPage.map(row => view(row)) : (onPage as unknown as Shown[]), total: rows.length }
}
