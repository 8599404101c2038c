import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist/legacy/build/pdf.mjs'
import worker from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'

GlobalWorkerOptions.workerSrc = worker

/** The tables of Chinese characters that many invoices refer to, without having them in the file. */
const tables = import.meta.glob<string>('/node_modules/pdfjs-dist/cmaps/*GB*.bcmap', {
  query: '?url',
  import: 'default',
})
class Tables {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const address = await tables[`/node_modules/pdfjs-dist/cmaps/${filename}`]?.()
    if (!address) throw new Error(`No table ${filename}`)
    return new Uint8Array(await (await fetch(address)).arrayBuffer())
  }
}

/** Draws the pages of a PDF file as pictures of this width. */
export async function drawPages(file: Blob, width: number): Promise<HTMLCanvasElement[]> {
  const data = new Uint8Array(await file.arrayBuffer())
  const task = getDocument({ data, useWorkerFetch: false, BinaryDataFactory: Tables, cMapUrl: '/' })
  try {
    const pdf = await task.promise
    const pages: HTMLCanvasElement[] = []
    // At most 20 pages: a phone has little memory, and invoices are short.
    for (let number = 1; number <= Math.min(pdf.numPages, 20); number++) {
      const page = await pdf.getPage(number)
      const scale = (width * Math.min(devicePixelRatio, 3)) / page.getViewport({ scale: 1 }).width
      const viewport = page.getViewport({ scale })
      const canvas = document.createElement('canvas')
      canvas.width = Math.round(viewport.width)
      canvas.height = Math.round(viewport.height)
      await page.render({ canvas, viewport }).promise
      pages.push(canvas)
    }
    return pages
  } finally {
    void task.destroy()
  }
}
