import { showToast } from '@/host'
import { withoutNulls } from './json'
import { exchangeFile, type FileToSend } from './upload'

/** Every reply of the server; a call completes with it when its code is 200. */
export interface Envelope {
  code: number
  msg?: string
}
export type Data<T> = Envelope & { data: T }
export type Rows<T> = Envelope & { rows: T[]; total: number }
export type Fields = Record<string, unknown>

/** What a refused or lost request fails with. The user has already been told. */
export class Failure extends Error {
  constructor(
    readonly code: number | string,
    message: string,
    readonly reply?: Envelope,
  ) {
    super(message)
  }
}

/** The line or the server broke, so nobody knows whether the request arrived. A refusal gives its code. */
export const isLost = (failure: unknown) =>
  failure instanceof Failure && (failure.code === '' || failure.code === '000')
export const isRefusal = (failure: unknown) => failure instanceof Failure && !!Number(failure.code)

/** The server did answer, but has no such document, or none for this user. */
export const noDocument = () => new Failure('empty', '')
/** For what somebody decides on, or works on: an empty reply is no document. */
export function existing<Doc extends object>(found: Doc): Doc {
  if (!Object.keys(found).length) throw noDocument()
  return found
}
export const isGone = (failure: unknown) => failure instanceof Failure && failure.code === 'empty'
/** It is gone, or was refused. */
export const isMissing = (failure: unknown) =>
  isGone(failure) || (failure instanceof Failure && failure.code !== 401 && !!Number(failure.code))

/** Whatever a screen catches goes through here: a fault of the program itself reaches the console, with its cause. */
export function report(failure: unknown): void {
  if (!(failure instanceof Failure)) console.error(failure)
}

/** Requests, files and pictures: a path alone, or nothing, is taken from the address that serves the app. */
export const rootAt = (setting = '') =>
  new URL('trans-api/', new URL(`${setting.replace(/\/+$/, '')}/`, location.origin)).href
export const serverRoot = rootAt(import.meta.env.VITE_SERVER_ROOT)

/** What the clients need of the session, which is built on them. */
interface SessionLink {
  token: () => string
  /** The server refused this token. */
  expired: (token: string) => void
  disabled: () => void
  alertTitle: (text: string) => void
}
let session: SessionLink = { token: () => '', expired() {}, disabled() {}, alertTitle: showToast }
export const connectSession = (link: SessionLink) => void (session = link)
export const sessionToken = () => session.token()

const disabledText = '您的账户已被禁用'
const busyText = '系统繁忙, 请稍后重试!'

interface ClientRules {
  /** A `token` among the data takes the session token's place. */
  tokenFromData?: boolean
  /** A disabled account ends the session with a word of explanation. */
  watchDisabled?: boolean
  /** For what the app asks on its own: a failure is the caller's alone. */
  quiet?: boolean
}

let written = 0
/** When something was last saved: what was read before may have changed since. */
export const lastWrite = () => written

/** How data travels: in the address, as a form, as JSON or as a file. */
type Sent = { query?: object; form?: object; json?: object; upload?: FileToSend }

let isQuiet = false
/** The request that this makes is one that the user can do without: when it fails nobody is told. */
export function quietly<T>(ask: () => T): T {
  isQuiet = true
  try {
    return ask()
  } finally {
    isQuiet = false
  }
}

function createClient(rules: ClientRules) {
  async function globalRequest<T extends Envelope>(method: string, path: string, sent: Sent = {}) {
    const data: { token?: unknown } = sent.query ?? sent.form ?? sent.json ?? sent.upload ?? {}
    const token = rules.tokenFromData && data.token ? String(data.token) : session.token()
    const hasLine = navigator.onLine
    const quiet = rules.quiet || isQuiet
    try {
      return await send<T>(method, path, token, sent)
    } catch (failure) {
      // The user gave it up on its way: nobody is told, and nobody knows whether it arrived.
      if (sent.upload?.signal?.aborted) throw failure instanceof Failure ? failure : new Failure('', '')
      throw answerFailure(failure, token, hasLine, quiet)
    }
  }

  async function send<T extends Envelope>(method: string, path: string, token: string, sent: Sent) {
    const query = formEncode(sent.query ?? {}).toString()
    const address = serverRoot + path + (query && (path.includes('?') ? '&' : '?') + query)
    const authorization = `Bearer ${token}`
    const { status, text } = sent.upload
      ? await exchangeFile(address, authorization, sent.upload)
      : await exchange(method, address, authorization, sent)
    if (status !== 200 && status !== 204) throw new Failure('000', busyText)
    const reply = withoutNulls(text ? JSON.parse(text) : {}) as T & { user?: { status?: unknown } }
    if (reply.code !== 200) throw new Failure(reply.code, reply.msg ?? '', reply)
    if (method !== 'GET') written = Date.now()
    if (rules.watchDisabled && path.includes('app/sysUser/getUserInfo') && Number(reply.user?.status) === 1) {
      throw new Failure(401, disabledText)
    }
    return reply as T
  }

  function answerFailure(thrown: unknown, token: string, hadLine: boolean, quiet?: boolean): Failure {
    // Without a line from the start, nothing was sent.
    const failure = thrown instanceof Failure ? thrown : new Failure(hadLine ? '' : 'offline', '')
    if (quiet) return failure
    if (failure.code === 401) {
      // Only the session that was refused ends: a late refusal of an older one changes nothing.
      if (token !== session.token()) return failure
      if (rules.watchDisabled && failure.message === disabledText) session.disabled()
      else session.expired(token)
    } else if (failure.code === -201) {
      session.alertTitle(failure.message)
    } else {
      showToast(failure.message || '系统繁忙...')
    }
    return failure
  }

  return {
    get: <T extends Envelope = Envelope>(path: string, query?: object) =>
      globalRequest<T>('GET', path, { query }),
    del: <T extends Envelope = Envelope>(path: string, form?: object) =>
      globalRequest<T>('DELETE', path, { form }),
    postForm: <T extends Envelope = Envelope>(path: string, form: object = {}) =>
      globalRequest<T>('POST', path, { form }),
    putForm: <T extends Envelope = Envelope>(path: string, form: object = {}) =>
      globalRequest<T>('PUT', path, { form }),
    postJson: <T extends Envelope = Envelope>(path: string, json: object) =>
      globalRequest<T>('POST', path, { json }),
    putJson: <T extends Envelope = Envelope>(path: string, json: object) =>
      globalRequest<T>('PUT', path, { json }),
    postFile: <T extends Envelope = Envelope>(path: string, upload: FileToSend) =>
      globalRequest<T>('POST', path, { upload }),
  }
}

async function exchange(method: string, address: string, authorization: string, { form, json }: Sent) {
  const response = await fetch(address, {
    method,
    headers: {
      Authorization: authorization,
      'content-type': json ? 'application/json' : 'application/x-www-form-urlencoded',
    },
    body: json ? JSON.stringify(json) : form && formEncode(form),
    // What was meant for our server goes nowhere else.
    redirect: method === 'GET' ? 'follow' : 'error',
    signal: AbortSignal.timeout(60_000),
  })
  return { status: response.status, text: await response.text() }
}

function formEncode(fields: object): URLSearchParams {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) {
    if (value !== undefined && value !== null) form.append(name, String(value))
  }
  return form
}

/** The staff side and everything shared. */
export const mainClient = createClient({ tokenFromData: true, watchDisabled: true })
/** The haulage side: always the session's own token. */
export const driverClient = createClient({})
export const quietClient = createClient({ tokenFromData: true, quiet: true })
