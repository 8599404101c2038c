import { cached } from '@/api/lookups'
import { getList } from '@/api/requests'
import { isSame, optionOf } from '@/common/options'
import type { Id, Option } from '@/documents/shapes'

// Provinces with their cities and districts. Records name them by the ids that the server's list has for them; their
// official codes tell what lies within what: 320000, 320200, 320282.

export interface Region {
  id: Id
  name: string
  code?: Id
}
export interface Place {
  provinceId: Id
  cityId: Id
  areaId: Id
  /** The three names in one. */
  addressName: string
}

const regions = () => cached(getList<Region>, 'system/region/list')

/** Every district, and every city without any, by its whole name; its record says where it is. */
export function districtsIn(regions: Region[]): Option[] {
  const all = new Map(regions.map(region => [Number(region.code ?? region.id), region]))
  const cityOf = (code: number) => Math.floor(code / 100) * 100
  const divided = new Set([...all.keys()].filter(code => code % 100).map(cityOf))
  return [...all].flatMap(([code, { id }]) => {
    if (code % 10_000 === 0 || divided.has(code)) return []
    const way = [Math.floor(code / 10_000) * 10_000, cityOf(code), code].flatMap(each => all.get(each) ?? [])
    const [province, city = province] = [...new Set(way)]
    const addressName = [...new Set(way)].map(({ name }) => name).join('')
    return {
      value: id,
      label: addressName,
      record: { provinceId: province?.id, cityId: city?.id, areaId: id, addressName },
    }
  })
}

/** What a stored place is called; a part that the list doesn't know adds nothing. */
export function nameIn(regions: Region[], { provinceId, cityId, areaId }: Place): string {
  const ids = new Set([provinceId, cityId, areaId].map(String))
  return [...ids].map(id => regions.find(region => isSame(region.id, id))?.name ?? '').join('')
}

export const nameOf = async (place: Place) => place.addressName || nameIn(await regions(), place)

/** All districts, and the place that is stored already where it isn't among them. */
export async function districts(stored: Place): Promise<Option[]> {
  const all = await regions()
  const options = districtsIn(all)
  const label = optionOf(options, stored.areaId) ? '' : nameIn(all, stored)
  return label ? [...options, { value: stored.areaId, label }] : options
}
