import { factoryName } from '../../company'
import { addresses, type Delivery } from '../../ledger/tables'

/** A place on the map, in degrees of the coordinate system GCJ-02, which Chinese maps use. */
export interface Point {
  longitude: number
  latitude: number
}

/** The places of towns, by the official codes of regions.ts. */
const towns: Record<number, [longitude: number, latitude: number]> = {
  110000: [116.407, 39.904], 130000: [114.514, 38.042], 130200: [118.18, 39.631], 130600: [115.465, 38.874],
  140000: [112.549, 37.87], 310000: [121.474, 31.23], 320000: [118.797, 32.06], 320200: [120.312, 31.491],
  320282: [119.823, 31.341], 320500: [120.585, 31.299], 320583: [120.981, 31.386], 330000: [120.155, 30.274],
  330200: [121.55, 29.874], 330400: [120.756, 30.746], 370000: [117.12, 36.651], 370200: [120.383, 36.067],
  370300: [118.055, 36.813], 440000: [113.264, 23.129], 440300: [114.058, 22.543], 440600: [113.122, 23.022],
  610000: [108.94, 34.342], 650000: [87.617, 43.826], 510000: [104.066, 30.573], 511400: [103.849, 30.077],
} // prettier-ignore

/** The factories' places and addresses, by factory id. */
const factorySites: Record<number, { position: [number, number]; address: string }> = {
  201: { position: [119.678, 31.262], address: '江苏省无锡市宜兴市徐舍工业集中区12号' },
  202: { position: [118.472, 39.268], address: '河北省唐山市曹妃甸区化工路6号' },
  203: { position: [103.772, 30.232], address: '四川省眉山市彭山区创新二路18号' },
}

const pointAt = ([longitude, latitude]: [number, number]): Point => ({ longitude, latitude })

export function factoryOf({ factoryId }: Delivery) {
  const site = factorySites[factoryId ?? 0]
  return {
    name: factoryName(factoryId) ?? '',
    address: site?.address ?? '',
    point: site && pointAt(site.position),
  }
}

/** The place of a delivery's customer: that of the district, or else of the city or province. */
export function destinationOf({ unitId, address }: Delivery) {
  const unitAddresses = addresses.filter(({ userId }) => userId === unitId)
  const match = unitAddresses.find(entry => address.endsWith(entry.address)) ?? unitAddresses[0]
  const codes = match ? [match.provinceId, match.cityId, match.areaId] : []
  const town = codes.findLast(code => towns[code])
  return { address, point: town ? pointAt(towns[town]!) : undefined }
}

/** The kilometres by road between two points: a third more than the straight line. */
export function roadBetween(start: Point, end: Point): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const height = Math.sin(radians(end.latitude - start.latitude) / 2) ** 2
  const width = Math.sin(radians(end.longitude - start.longitude) / 2) ** 2
  const angle = height + Math.cos(radians(start.latitude)) * Math.cos(radians(end.latitude)) * width
  return Number((2 * 6371 * Math.asin(Math.sqrt(angle)) * 1.33).toFixed(1))
}

/** The kilometres that a truck drives in an hour. */
export const speed = 65

/** Points along the road from one place to another. With a `share` below 1 they end on the way. */
export function pointsBetween(start: Point, end: Point, share = 1, count = 24): Point[] {
  const rounded = (value: number) => Number(value.toFixed(6))
  return Array.from({ length: count + 1 }, (_, index) => {
    const part = (index / count) * share
    // The road isn't straight.
    const bend = Math.sin(part * Math.PI) * 0.06 + Math.sin(part * Math.PI * 5) * 0.012
    const [east, north] = [end.longitude - start.longitude, end.latitude - start.latitude]
    return {
      longitude: rounded(start.longitude + east * part - north * bend),
      latitude: rounded(start.latitude + north * part + east * bend),
    }
  })
}

/** Reads a sent place. Without two valid numbers there is none. */
export function pointIn(longitude: unknown, latitude: unknown): Point | undefined {
  const values = [longitude, latitude].map(value => (value === '' ? NaN : Number(value)))
  const [east = NaN, north = NaN] = values
  return Math.abs(east) <= 180 && Math.abs(north) <= 90 ? { longitude: east, latitude: north } : undefined
}
