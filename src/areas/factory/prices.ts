import { optionsFrom } from '@/api/lookups'
import { get, getList } from '@/api/requests'
import { withFigures } from '@/common/json'
import type { Id } from '@/common/options'

/** What a supplier asked a factory for a ton of quicklime on one day. */
export interface PriceChartQuote {
  /** Missing where the quotes are grouped by it. */
  supplierId?: Id
  supplierName: string
  factoryName?: string
  factoryShortName?: string
  price?: number | null
  remark?: string
  /** Begins with "YYYY-MM-DD". */
  actualDate?: string
}
/** By the id of a factory, or of a supplier. */
export type PriceChartGroups = Record<string, PriceChartQuote[]>
/** Already compared: a value for each factory, or none. */
export interface FactoryComparison {
  factoryNames: string[]
  factoryComparison: {
    name: string
    values?: (number | { value: number; remark?: string } | null)[]
  }[]
}
/** "YYYY-MM" */
export interface Months {
  startMonth: string
  endMonth: string
}
interface Named {
  id: Id
  name: string
}

/** The server takes several ids as one name repeated. */
const chartQuery = ({ startMonth, endMonth }: Months, name: string, ids: Id[] = []) =>
  [
    `?startMonth=${startMonth}&endMonth=${endMonth}`,
    ...ids.map(id => `${name}=${encodeURIComponent(id)}`),
  ].join('&')

/** The factories that suppliers quote for. */
export const quotedFactories = () =>
  optionsFrom('datamanager/price/getAllFactoryList', 'id', ['name', 'factoryName', 'shortName'])
export const getAllSupplierList = (range: { startDate: string; endDate: string }) =>
  getList<Named>('datamanager/price/getAllSupplierList', range)

const priced = (groups: PriceChartGroups): PriceChartGroups =>
  Object.fromEntries(
    Object.entries(groups)
      .filter(([, quotes]) => Array.isArray(quotes) && quotes.length)
      .map(([group, quotes]) => [group, quotes.map(quote => withFigures(quote, 'price'))]),
  )
const isCompared = (data: PriceChartGroups | FactoryComparison): data is FactoryComparison =>
  'factoryNames' in data && 'factoryComparison' in data

export async function getFactoryChart(
  months: Months,
  factoryIds?: Id[],
): Promise<PriceChartGroups | FactoryComparison> {
  const data = await get<PriceChartGroups | FactoryComparison>(
    `datamanager/price/getFactoryChart${chartQuery(months, 'factoryId', factoryIds)}`,
  )
  return isCompared(data) ? data : priced(data)
}
/** Without ids: those who have quoted most recently. */
export const getSupplierLineChart = async (months: Months, supplierIds?: Id[]) =>
  priced(
    await get<PriceChartGroups>(
      `datamanager/price/getSupplierLineChart${chartQuery(months, 'supplierId', supplierIds)}`,
    ),
  )
