export interface FileToSend {
  file: File
  /** The form field that carries the file. */
  field?: string
  /** The session to send it under, where that isn't the user's own. */
  token?: string
  /** Further fields of the form. */
  extra?: Record<string, unknown>
  /** Told how much has been sent, from 0 to 1. */
  progress?: (share: number) => void
  /** The user gave the file up. */
  signal?: AbortSignal
}

/** Posts one file. `fetch` can't tell how far an upload has come. */
export function exchangeFile(
  address: string,
  authorization: string,
  { file, field = 'file', extra = {}, progress, signal }: FileToSend,
): Promise<{ status: number; text: string }> {
  const form = new FormData()
  for (const [name, value] of Object.entries(extra)) form.append(name, String(value ?? ''))
  form.append(field, file, file.name)
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', address)
    request.setRequestHeader('Authorization', authorization)
    // A large file may take its time on a weak line, as long as it moves.
    const begun = performance.now()
    request.timeout = 60_000
    request.upload.onprogress = ({ loaded, total }) => {
      request.timeout = performance.now() - begun + 60_000
      progress?.(total ? loaded / total : 0)
    }
    const fail = () => reject(new Error('The file was not sent'))
    request.onload = () => {
      // What another place says about a file that was meant for our server counts for nothing.
      if (request.responseURL !== new URL(address, location.href).href) fail()
      else resolve({ status: request.status, text: request.responseText })
    }
    request.onerror = request.ontimeout = request.onabort = fail
    signal?.addEventListener('abort', () => request.abort())
    request.send(form)
  })
}
