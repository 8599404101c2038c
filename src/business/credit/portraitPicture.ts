/*
 * Draws a customer's credit on one canvas, from top to bottom, and turns it into an image blob. A
 * running baseline `y` is shared by all steps, so their order decides the layout: each step moves
 * it before or after drawing, and `write` only reads it.
 */
import { currency } from '@/common/money'
import type { Level } from './levels'

interface Portrait {
  name: string
  level?: Level
  figures: { label: string; value?: number; unit: string }[]
  /** The two charts on the screen: the gauge, and the line of unpaid tons. */
  charts: HTMLCanvasElement[]
}

const [width, edge] = [750, 40]
const font = (size: number, weight = 400) => `${weight} ${size}px system-ui, 'PingFang SC', sans-serif`

async function companyLogo(): Promise<HTMLImageElement | undefined> {
  const logo = new Image()
  logo.src = '/icon.png'
  // A logo that fails to load resolves to undefined, so the picture is still made and its heading
  // moves to the left edge.
  return logo.decode().then(
    () => logo,
    () => undefined, // the picture is of use without it
  )
}

/** Draws a picture of a customer's credit that the user can store or send. */
export async function portraitPicture({ name, level, figures, charts }: Portrait): Promise<Blob | undefined> {
  const logo = await companyLogo()
  const heights = charts.map(chart => (chart.height / chart.width) * (width - 2 * edge))
  const canvas = document.createElement('canvas')
  canvas.width = width
  // The 492 px hold everything but the charts. With four figures in two rows, the last baseline is
  // at 440 plus the chart heights; a third row would add 64 and push the closing sentence below
  // the canvas.
  canvas.height = 492 + heights.reduce((sum, height) => sum + height, 0)
  const pen = canvas.getContext('2d')!
  let y = 0
  const write = (text: string, x: number, size: number, colour: string, weight?: number) => {
    pen.font = font(size, weight)
    pen.fillStyle = colour
    pen.fillText(text, x, y, width - x - edge)
  }

  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, canvas.height)
  pen.fillStyle = level?.colour ?? '#007ad7'
  pen.fillRect(0, 0, width, 12)

  if (logo) pen.drawImage(logo, edge, 40, 56, 56)
  y = 77
  write('客户画像', logo ? edge + 72 : edge, 26, '#646a73')
  y += 75
  write(name, edge, 34, '#1f2329', 600)
  y += 50
  write(
    `信用等级 ${level?.short ?? '-'}  ${level?.standing ?? ''}`,
    edge,
    26,
    level?.strong ?? '#646a73',
    600,
  )
  y += 20
  charts.forEach((chart, chartIndex) => {
    pen.drawImage(chart, edge, y, width - 2 * edge, heights[chartIndex]!)
    y += heights[chartIndex]!
    // The figures follow the first chart only, two to a row: even indexes start a row at x = 40,
    // odd ones share it at 385.
    if (chartIndex) return
    for (const [index, { label, value, unit }] of figures.entries()) {
      const x = index % 2 ? width / 2 + 10 : edge
      if (index % 2 === 0) y += 64
      write(`${label}  ${currency(value)}${unit}`, x, 24, '#1f2329')
    }
    y += 40
  })
  y += 50
  write(
    '客户信用评价是基于客户与Veltora环保在合同签署、订单履约、开票及付款整个流程的评价结果。',
    edge,
    18,
    '#8a919c',
  )
  return new Promise(resolve => canvas.toBlob(blob => resolve(blob ?? undefined)))
}
