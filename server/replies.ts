import { readFileSync } from 'node:fs'
import type { Fields } from './http'

/** The fields of a record. Under "*" stands what holds for any other; true where a value needs no fields. */
interface Shape {
  [field: string]: Shape | true
}

const lines = readFileSync('server/replies.txt', 'utf8')
  .replace(/\n {4}/g, ' ')
  .split('\n')
  .filter(line => line && !line.startsWith('#'))
const fieldsBy = (form: RegExp) =>
  new Map(lines.flatMap(line => (form.exec(line) ? [[RegExp.$1, RegExp.$2] as const] : [])))

const named = fieldsBy(/^<(\w+)> (.*)/)
export const requests = fieldsBy(/^([A-Z]+ \S+): (.*)/)
export const variables = fieldsBy(/^(\w+): (.*)/)

/** Reads "id files[url]" into a shape; a list is told like one of its records. */
function read(text = ''): Shape {
  const shapes: Shape[] = [{}]
  let last = ''
  for (const word of text.match(/<\w+>|[\w*]+|[[{]|[\]}]/g) ?? []) {
    const shape = shapes[0]!
    if (/[[{]/.test(word)) shapes.unshift((shape[last] = {}))
    else if (/[\]}]/.test(word)) shapes.shift()
    else if (word.startsWith('<')) Object.assign(shape, read(named.get(word.slice(1, -1))))
    else shape[(last = word)] = true
  }
  return shapes[0]!
}

const shapes = new Map<string, Shape>()
function shapeOf(fields: Map<string, string>, name: string): Shape | undefined {
  if (!fields.has(name)) return
  const shape = shapes.get(name) ?? read(fields.get(name))
  shapes.set(name, shape)
  return shape
}

function cut(value: unknown, shape: Shape | true = true): unknown {
  if (shape === true || typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return value.map(each => cut(each, shape))
  const told = Object.entries(value).filter(([key]) => key in shape || '*' in shape)
  const record = Object.fromEntries(told.map(([key, held]) => [key, cut(held, shape[key] ?? shape['*'])]))
  const { variables: own } = record
  return own ? { ...record, variables: cut(own, variablesOf(own as Fields)) } : record
}

/** What a task carries depends on its document. */
function variablesOf({ flowType }: Fields): Shape | undefined {
  const own = shapeOf(variables, String(flowType))
  return own && { flowType: true, relationCode: true, previousReviewer: true, ...own }
}

const unknown = new Set<string>()
/** A reply with the fields that the company's server would answer to "GET some/path/{id}". */
export function cutReply(request: string, reply: Fields): Fields {
  const shape = shapeOf(requests, request)
  if (shape) return cut(reply, shape) as Fields
  if (Object.values(reply).some(value => value !== undefined) && !unknown.has(request)) {
    unknown.add(request)
    console.warn(`replies.txt doesn't know ${request}: its reply goes out whole`)
  }
  return reply
}
