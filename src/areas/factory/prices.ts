import { getList } from '@/api/requests'
import type { Option } from '@/common/options'
import { mainClient, type Data } from '@/common/request'

/** What a supplier asked a factory for a ton of quicklime on one day. */
export interface PriceChartQuote {
  supplierId: number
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
  id: number
  name: string
}

/** The server takes several ids as one name repeated. */
const chartQuery = ({ startMonth, endMonth }: Months, name: string, ids: number[] = []) =>
  [`?startMonth=${startMonth}&endMonth=${endMonth}`, ...ids.map(id => `${name}=${id}`)].join('&')

/** The factories that suppliers quote for. */
export async function quotedFactories(): Promise<Option[]> {
  const all = await getList<Partial<Named> & { id: number; factoryName?: string }>(
    'datamanager/price/getAllFactoryList',
  )
  return all.map(({ id, name, factoryName }) => ({ value: id, label: name || factoryName || '' }))
}
export const getAllSupplierList = (range: { startDate: string; endDate: string }) =>
  mainClient.get<Data<Named[]>>('datamanager/price/getAllSupplierList', range)
export const getFactoryChart = (months: Months, factoryIds?: number[]) =>
  mainClient.get<Data<PriceChartGroups | FactoryComparison>>(
    `datamanager/price/getFactoryChart${chartQuery(months, 'factoryId', factoryIds)}`,
  )
/** Without ids: those who have quoted most recently. */
export const getSupplierLineChart = (months: Months, supplierIds?: number[]) =>
  mainClient.get<Data<PriceChartGroups>>(
    `datamanager/price/getSupplierLineChart${chartQuery(months, 'supplierId', supplierIds)}`,
  )
