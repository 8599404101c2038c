export interface FileToSend {
  file: File
  /** The name under which the request carries the file. */
  formField?: string
  /** The token of an approval session; by default the user's own session sends the file. */
  token?: string
  /** Further fields of the form. */
  extra?: Record<string, unknown>
  /** Called with the share that has been sent, from 0 to 1. */
  progress?: (share: number) => void
  /** Aborted when the user cancels the upload. */
  signal?: AbortSignal
}

/** Posts one file. It doesn't use `fetch`, which can't report the progress of an upload. */
export function exchangeFile(
  address: string,
  authorization: string,
  { file, formField = 'file', extra = {}, progress, signal }: FileToSend,
): Promise<{ status: number; text: string }> {
  const form = new FormData()
  for (const [name, value] of Object.entries(extra)) form.append(name, String(value ?? ''))
  form.append(formField, file, file.name)
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', address)
    request.setRequestHeader('Authorization', authorization)
    // The minute begins again with each piece that is sent, so that a large file can pass over a weak line.
    const startTime = performance.now()
    request.timeout = 60_000
    request.upload.onprogress = ({ loaded, total }) => {
      request.timeout = performance.now() - startTime + 60_000
      progress?.(total ? loaded / total : 0)
    }
    const fail = () => reject(new Error('The file was not sent'))
    request.onload = () => {
      // After a redirect the reply comes from another server, which tells nothing about the file.
      if (request.responseURL !== new URL(address, location.href).href) fail()
      else resolve({ status: request.status, text: request.responseText })
    }
    request.onerror = request.ontimeout = request.onabort = fail
    signal?.addEventListener('abort', () => request.abort())
    request.send(form)
  })
}
