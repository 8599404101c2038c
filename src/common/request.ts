import { notice, showToast } from '@/host'
import { withoutNulls } from './json'
import { exchangeFile, type FileToSend } from './upload'

/** The fields of every reply. A code other than 200 makes the request fail. */
export interface Envelope {
  code: number
  msg?: string
}
export type Data<T> = Envelope & { data: T }

/** The error of a refused or lost request. The request client has already shown a notice to the user. */
export class Failure extends Error {
  constructor(
    /**
     * The server's code for a refusal. Else: '' the line broke, '000' the server failed, 'offline' the phone had no
     * line from the start, 'empty' the reply had no document.
     */
    readonly code: number | string,
    message: string,
    readonly reply?: Envelope,
  ) {
    super(message)
  }
}

/** The line or the server failed, so the request may have arrived or not. */
export const isLost = (failure: unknown) =>
  failure instanceof Failure && (failure.code === '' || failure.code === '000')
/** The server refused the request with a code. */
export const isRefusal = (failure: unknown): failure is Failure =>
  failure instanceof Failure && !!Number(failure.code)
/** The request can't succeed before the phone has a line again, or the user has logged in. */
export const isTooEarly = (failure: unknown) =>
  failure instanceof Failure && (failure.code === 'offline' || failure.code === 401)

/** The error for a reply without a document: there is none, or this user may not see it. */
export const noDocument = () => new Failure('empty', '')
/** Throws an error for an empty reply, so that nobody edits or decides on a document that doesn't exist. */
export function mustExist<Doc extends object>(reply: Doc): Doc {
  if (!Object.keys(reply).length) throw noDocument()
  return reply
}
/** The error is one of `noDocument`. */
export const isNoDocument = (failure: unknown) => failure instanceof Failure && failure.code === 'empty'
/** The server has no such document, or refused to send it. */
export const isUnavailable = (failure: unknown) =>
  isNoDocument(failure) || (isRefusal(failure) && failure.code !== 401)

/** Screens pass every error that they catch to this function. A fault of the program itself goes to the console. */
export function report(failure: unknown): void {
  if (!(failure instanceof Failure)) console.error(failure)
}

/** The root of all requests and files. A setting without a host means the host that serves the app. */
export const rootAt = (setting = '') =>
  new URL('trans-api/', new URL(`${setting.replace(/\/+$/, '')}/`, location.origin)).href
export const serverRoot = rootAt(import.meta.env.VITE_SERVER_ROOT)

/** The parts of the session that the clients need. The session connects itself, because it imports the clients. */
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
  /** A `token` in the data is used in place of the session's token. */
  tokenFromData?: boolean
  /** A disabled account ends the session, and the user is told why. */
  watchDisabled?: boolean
  /** A failure shows no notice. For requests that the app sends by itself. */
  quiet?: boolean
}

let lastWriteTime = 0
/** The time of the last save. Replies from before it may be out of date. */
export const lastWrite = () => lastWriteTime

/** The data of a request: in the address, as a form, as JSON or as a file. */
type Payload = { query?: object; form?: object; json?: object; upload?: FileToSend }

/** Failures that show no notice. */
const untold = new WeakSet<object>()
/**
 * Waits for work that the user can do without. If a request fails and ends it, no notice shows and no login, however
 * many requests the work has made by then.
 */
export async function quietly<T>(work: Promise<T>): Promise<T> {
  try {
    return await work
  } catch (failure) {
    if (failure instanceof Failure) untold.add(failure)
    throw failure
  }
}

function createClient(rules: ClientRules) {
  async function request<T extends Envelope>(method: string, path: string, payload: Payload = {}) {
    const data: { token?: unknown } = payload.query ?? payload.form ?? payload.json ?? payload.upload ?? {}
    const token = rules.tokenFromData && data.token ? String(data.token) : session.token()
    const wasOnline = navigator.onLine
    try {
      return await send<T>(method, path, token, payload)
    } catch (error) {
      // The user has cancelled the upload: no notice is shown, and the file may have arrived or not.
      const isCancelled = !!payload.upload?.signal?.aborted
      // If the phone was offline at the start, the request certainly didn't arrive.
      const code = wasOnline || isCancelled ? '' : 'offline'
      const failure = error instanceof Failure ? error : new Failure(code, '')
      if (!rules.quiet && !isCancelled) tell(failure, token)
      throw failure
    }
  }

  async function send<T extends Envelope>(method: string, path: string, token: string, payload: Payload) {
    const query = formEncode(payload.query ?? {}).toString()
    const address = serverRoot + path + (query && (path.includes('?') ? '&' : '?') + query)
    const authorization = `Bearer ${token}`
    const { status, text } = payload.upload
      ? await exchangeFile(address, authorization, payload.upload)
      : await exchange(method, address, authorization, payload)
    if (status !== 200 && status !== 204) throw new Failure('000', busyText)
    const reply = withoutNulls(text ? JSON.parse(text) : {}) as T & { user?: { status?: unknown } }
    // A reply without a code tells nothing: the request may have arrived.
    if (reply.code !== 200) throw new Failure(reply.code ?? '', reply.msg ?? '', reply)
    if (method !== 'GET') lastWriteTime = Date.now()
    if (rules.watchDisabled && path.includes('app/sysUser/getUserInfo') && Number(reply.user?.status) === 1) {
      throw new Failure(401, disabledText)
    }
    return reply as T
  }

  /** The caller gets the failure before this notice shows: it may show a better one, or need none. */
  function tell(failure: Failure, token: string): void {
    const former = notice.value
    setTimeout(() => {
      if (untold.has(failure)) return
      if (failure.code === 401) endSession(failure, token)
      else if (notice.value && notice.value !== former) return
      else if (failure.code === -201) session.alertTitle(failure.message)
      else showToast(failure.message || '系统繁忙...')
    })
  }

  function endSession({ message }: Failure, token: string): void {
    // A late refusal of an older session doesn't end the present one.
    if (token !== session.token()) return
    if (rules.watchDisabled && message === disabledText) session.disabled()
    else session.expired(token)
  }

  return {
    get: <T extends Envelope = Envelope>(path: string, query?: object) => request<T>('GET', path, { query }),
    del: <T extends Envelope = Envelope>(path: string, form?: object) => request<T>('DELETE', path, { form }),
    postForm: <T extends Envelope = Envelope>(path: string, form: object = {}) =>
      request<T>('POST', path, { form }),
    putForm: <T extends Envelope = Envelope>(path: string, form: object = {}) =>
      request<T>('PUT', path, { form }),
    postJson: <T extends Envelope = Envelope>(path: string, json: object) =>
      request<T>('POST', path, { json }),
    putJson: <T extends Envelope = Envelope>(path: string, json: object) => request<T>('PUT', path, { json }),
    postFile: <T extends Envelope = Envelope>(path: string, upload: FileToSend) =>
      request<T>('POST', path, { upload }),
  }
}

async function exchange(method: string, address: string, authorization: string, { form, json }: Payload) {
  const response = await fetch(address, {
    method,
    headers: {
      Authorization: authorization,
      'content-type': json ? 'application/json' : 'application/x-www-form-urlencoded',
    },
    body: json ? JSON.stringify(json) : form && formEncode(form),
    // A change that was meant for the company's server is never sent on to another one.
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

/** For the staff side and for all shared requests. */
export const mainClient = createClient({ tokenFromData: true, watchDisabled: true })
/** For the haulage side, which always uses the session's own token. */
export const driverClient = createClient({})
/** For requests that the app sends by itself: a failure shows no notice. */
export const quietClient = createClient({ tokenFromData: true, quiet: true })
