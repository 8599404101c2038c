import { cached } from '@/api/lookups'
import { getList } from '@/api/requests'
import { isSame, optionOf } from '@/common/options'
import type { Id, Option } from '@/documents/shapes'

// Provinces with their cities and districts. Records store the ids of the server's list. The official codes tell which
// city belongs to a province and which district to a city: 320000, 320200, 320282.

export interface Region {
  id: Id
  name: string
  code?: Id
}
export interface Place {
  provinceId: Id
  cityId: Id
  areaId: Id
  /** The names of province, city and district, joined. */
  addressName: string
}

const regions = () => cached(getList<Region>, 'system/region/list')

/** The options for all districts, and for cities without districts. The record of an option is its `Place`. */
export function districtsIn(regions: Region[]): Option[] {
  const all = new Map(regions.map(region => [Number(region.code ?? region.id), region]))
  const cityOf = (code: number) => Math.floor(code / 100) * 100
  const citiesWithDistricts = new Set([...all.keys()].filter(code => code % 100).map(cityOf))
  return [...all].flatMap(([code, { id }]) => {
    if (code % 10_000 === 0 || citiesWithDistricts.has(code)) return []
    const codes = new Set([Math.floor(code / 10_000) * 10_000, cityOf(code), code])
    const parts = [...codes].flatMap(part => all.get(part) ?? [])
    const [province, city = province] = parts
    const addressName = parts.map(({ name }) => name).join('')
    return {
      value: id,
      label: addressName,
      record: { provinceId: province?.id, cityId: city?.id, areaId: id, addressName },
    }
  })
}

/** The name of a stored place. A part that isn't in the list is left out. */
export function nameIn(regions: Region[], { provinceId, cityId, areaId }: Place): string {
  const ids = new Set([provinceId, cityId, areaId].map(String))
  return [...ids].map(id => regions.find(region => isSame(region.id, id))?.name ?? '').join('')
}

export const nameOf = async (place: Place) => place.addressName || nameIn(await regions(), place)

/** The options for all districts, and for the stored place if the list no longer has it. */
export async function districts(stored: Place): Promise<Option[]> {
  const all = await regions()
  const options = districtsIn(all)
  const label = optionOf(options, stored.areaId) ? '' : nameIn(all, stored)
  return label ? [...options, { value: stored.areaId, label }] : options
}
