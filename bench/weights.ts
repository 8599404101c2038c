import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'

interface Chunk {
  file: string
  imports?: string[]
  css?: string[]
}

/** What each screen brings over the wire beyond the app's start and the screens seen before, in KB, the heaviest first. */
export function screenWeights(seen: string[] = [], folder = 'dist'): { path: string; size: number }[] {
  const chunks = JSON.parse(readFileSync(join(folder, '.vite/manifest.json'), 'utf8')) as Record<
    string,
    Chunk
  >

  function filesOf(name: string, files = new Set<string>()): Set<string> {
    const chunk = chunks[name]
    if (!chunk || files.has(chunk.file)) return files
    for (const file of [chunk.file, ...(chunk.css ?? [])]) files.add(file)
    for (const each of chunk.imports ?? []) filesOf(each, files)
    return files
  }

  const start = filesOf('index.html')
  for (const path of seen) filesOf(path, start)
  const sizeOf = (file: string) => gzipSync(readFileSync(join(folder, file))).length / 1024
  return Object.keys(chunks)
    .filter(name => name.startsWith('src/pages/'))
    .map(path => ({
      path,
      size: [...filesOf(path)].filter(file => !start.has(file)).reduce((sum, file) => sum + sizeOf(file), 0),
    }))
    .sort((a, b) => b.size - a.size)
}
