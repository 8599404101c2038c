import { readFileSync } from 'node:fs'
import type { Fields } from './http'

// Reads replies.txt, and cuts each reply of the local server to the fields that the company's server answers.

/** The fields of a reply. `true`: the whole value is answered. "*": all fields without a name here. */
interface Shape {
  [field: string]: Shape | true
}

const lines = readFileSync('server/replies.txt', 'utf8')
  .replace(/\n {4}/g, ' ')
  .split('\n')
  .filter(line => line && !line.startsWith('#'))
const fieldsBy = (pattern: RegExp) =>
  new Map(
    lines.flatMap(line => {
      const [, name, fields = ''] = pattern.exec(line) ?? []
      return name ? [[name, fields] as const] : []
    }),
  )

/** Groups of fields that several replies have, such as "<order>". */
const groups = fieldsBy(/^<(\w+)> (.*)/)
export const requests = fieldsBy(/^([A-Z]+ \S+): (.*)/)
/** The fields of an approver's task, by the document's type. */
export const variables = fieldsBy(/^(\w+): (.*)/)

/** Reads a text such as "id files[url]". The fields of a list are those of its records. */
function readShape(text = ''): Shape {
  const openShapes: Shape[] = [{}]
  let lastField = ''
  for (const word of text.match(/<\w+>|[\w*]+|[[{]|[\]}]/g) ?? []) {
    const shape = openShapes[0]!
    if (/[[{]/.test(word)) openShapes.unshift((shape[lastField] = {}))
    else if (/[\]}]/.test(word)) openShapes.shift()
    else if (word.startsWith('<')) Object.assign(shape, readShape(groups.get(word.slice(1, -1))))
    else shape[(lastField = word)] = true
  }
  return openShapes[0]!
}

const shapes = new Map<string, Shape>()
function shapeOf(fields: Map<string, string>, name: string): Shape | undefined {
  if (!fields.has(name)) return
  const shape = shapes.get(name) ?? readShape(fields.get(name))
  shapes.set(name, shape)
  return shape
}

/** Leaves out all fields that the shape doesn't have. */
function cut(value: unknown, shape: Shape | true = true): unknown {
  if (shape === true || typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return value.map(entry => cut(entry, shape))
  const entries = Object.entries(value).filter(([key]) => key in shape || '*' in shape)
  const record = Object.fromEntries(
    entries.map(([key, inner]) => [key, cut(inner, shape[key] ?? shape['*'])]),
  )
  const { variables } = record
  return variables ? { ...record, variables: cut(variables, variablesShape(variables as Fields)) } : record
}

/** The fields of a task depend on the document's type. */
function variablesShape({ flowType }: Fields): Shape | undefined {
  const shape = shapeOf(variables, String(flowType))
  return shape && { flowType: true, relationCode: true, previousReviewer: true, ...shape }
}

const reportedRequests = new Set<string>()
/** Cuts the reply to a request such as "GET some/path/{id}". Without a line in replies.txt it stays whole. */
export function cutReply(request: string, reply: Fields): Fields {
  const shape = shapeOf(requests, request)
  if (shape) return cut(reply, shape) as Fields
  if (Object.values(reply).some(value => value !== undefined) && !reportedRequests.has(request)) {
    reportedRequests.add(request)
    console.warn(`replies.txt doesn't know ${request}: its reply goes out whole`)
  }
  return reply
}
