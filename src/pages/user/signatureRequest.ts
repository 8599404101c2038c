/**
 * What a scanned code asks to sign, when it is a signature request: the values of its address, as they stand
 * there. The signature screen decodes those that it shows or sends.
 */
export function signatureRequest(text: string): Record<string, string> | undefined {
  if (!/^https?:\/\//i.test(text) || !text.includes('signature')) return
  const [, query = ''] = text.split(/\?(.*)/s)
  const request: Record<string, string> = {}
  for (const piece of query.split('&')) {
    const [name = '', value] = piece.split(/=(.*)/s)
    if (name) request[value === undefined ? name : decodeName(name)] = value ?? ''
  }
  return request
}

function decodeName(name: string): string {
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}
