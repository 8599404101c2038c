import { Hono, type Context } from 'hono'
import type { User } from './people'
import { cutReply } from './replies'

/** The fields that a route answers. "code" and "msg" are added to them. */
export type Reply = Record<string, unknown> | void

export type Fields = Record<string, unknown>

export interface Call {
  /** The person who sent the request. An `open` route must not read it: there may be no session. */
  user: User
  token: string
  /** The values of the path's parameters, such as `id`. */
  params: Record<string, string>
  query: Record<string, string>
  /** The fields of the body, from JSON or from a form. If the body is a JSON list, this is that list. */
  body: Fields
  /** The files that a form sent under a field's name. */
  files: (field: string) => File[]
  context: Context
}

type Handler = (call: Call) => Reply | Promise<Reply>
export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

/** Ends a request with a message for the user. The HTTP status stays 200, the code stands in the body. */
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

/** The paths that drivers and vehicle owners may use. All others are for staff only. */
const haulagePaths = /^(trans|common|logout|app\/(login|sysUser)|datamanager\/version)\b/

let findSession: (token: string) => User | undefined = () => undefined
export function authenticateWith(find: typeof findSession): void {
  findSession = find
}

interface RouteOptions {
  /** Also answers requests without a session. */
  open?: boolean
  /** Also answers people whose account is disabled. */
  disabled?: boolean
}

/**
 * Registers a route below "trans-api/". The first route that matches a request answers it, so a path with a
 * fixed name, such as "list", must be registered before ":id".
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
      if (user?.userType === '02' && !haulagePaths.test(path)) refuse('您没有该权限')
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
      // The company's server leaves out an empty list.
      const isEmptyList = Array.isArray(reply?.data) && !reply.data.length
      const { msg = '操作成功', ...fields } = { ...reply, ...(isEmptyList && { data: undefined }) }
      const isTest = context.req.header('x-whole-reply') !== undefined
      return context.json({ code: 200, msg, ...(isTest ? fields : cutReply(request, fields)) })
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

/** Reads a JSON body. Refuses other texts, and data that is nested more than 20 levels deep. */
function parseBody(text: string): Fields {
  const depth = (value: unknown, level = 0): number =>
    value && typeof value === 'object' && level <= 20
      ? Math.max(level, ...Object.values(value).map(inner => depth(inner, level + 1)))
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
  const noFiles = () => []
  if (context.req.method === 'GET') return { body: {}, files: noFiles }
  if (type.includes('application/json')) {
    return { body: parseBody(await context.req.text()), files: noFiles }
  }
  if (!type.includes('form')) return { body: {}, files: noFiles }
  const form = await context.req.formData()
  const body: Fields = {}
  for (const [key, value] of form) if (typeof value === 'string') body[key] = value
  return { body, files: field => form.getAll(field).filter(value => value instanceof File) }
}

/** One page of a list, and the number of all rows. `view` makes the reply for a row. */
export function page<T, Shown = T>(
  rows: T[],
  query: Record<string, string>,
  view?: (row: T) => Shown,
): { rows: Shown[]; total: number } {
  const size = Number(query.pageSize) || 10
  const start = ((Number(query.pageNum) || 1) - 1) * size
  const onPage = rows.slice(start, start + size)
  return { rows: view ? onPage.map(row => view(row)) : (onPage as unknown as Shown[]), total: rows.length }
}
