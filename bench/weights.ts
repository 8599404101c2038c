/*
 * Reads the manifest of a finished build and follows each screen's imports to the files it needs,
 * styles included. Every file is gzipped on its own and measured in KB, so one that several
 * screens share counts in full for each, unless it is loaded already.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'

interface Chunk {
  file: string
  imports?: string[]
  css?: string[]
}

/** The KB that each screen loads beyond the app's start and `loadedScreens`, the heaviest first. */
export function screenWeights(
  loadedScreens: string[] = [],
  folder = 'dist',
): { path: string; size: number }[] {
  const chunks = JSON.parse(readFileSync(join(folder, '.vite/manifest.json'), 'utf8')) as Record<
    string,
    Chunk
  >

  // The file enters the set before its imports are followed, so chunks that import each other
  // don't recurse forever. An unknown name adds nothing.
  function filesOf(name: string, files = new Set<string>()): Set<string> {
    const chunk = chunks[name]
    if (!chunk || files.has(chunk.file)) return files
    for (const file of [chunk.file, ...(chunk.css ?? [])]) files.add(file)
    for (const imported of chunk.imports ?? []) filesOf(imported, files)
    return files
  }

  const loadedFiles = filesOf('index.html')
  // Passing the same set on merges these screens into the app's start.
  for (const path of loadedScreens) filesOf(path, loadedFiles)
  const sizeOf = (file: string) => gzipSync(readFileSync(join(folder, file))).length / 1024
  return Object.keys(chunks)
    .filter(name => name.startsWith('src/pages/'))
    .map(path => ({
      path,
      size: [...filesOf(path)]
        .filter(file => !loadedFiles.has(file))
        .reduce((sum, file) => sum + sizeOf(file), 0),
    }))
    .sort((a, b) => b.size - a.size)
}
