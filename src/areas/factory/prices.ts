import { optionsFrom } from '@/api/lookups'
import { get, getList } from '@/api/requests'
import type { Id } from '@/common/options'

/** What a supplier asked a factory for a ton of quicklime on one day. */
export interface PriceChartQuote {
  /** Missing where its group tells it. */
  supplierId?: Id
  supplierName?: string
  factoryName?: string
  factoryShortName?: string
  price?: Id | null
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
    name?: string
    values?: (Id | { value: Id; remark?: string } | null)[]
  }[]
}
/** "YYYY-MM" */
export interface Months {
  startMonth: string
  endMonth: string
}

/** The server takes several ids as one name repeated. */
const chartQuery = ({ startMonth, endMonth }: Months, name: string, ids: Id[] = []) =>
  [`?startMonth=${startMonth}&endMonth=${endMonth}`, ...ids.map(id => `${name}=${id}`)].join('&')

/** The factories that suppliers quote for. */
export const quotedFactories = () =>
  optionsFrom('datamanager/price/getAllFactoryList', 'id', ['name', 'factoryName'])
/** The suppliers who have quoted in these days. */
export const getAllSupplierList = (range: { startDate: string; endDate: string }) =>
  getList<{ id: Id; name: string }>('datamanager/price/getAllSupplierList', range)
export const getFactoryChart = (months: Months, factoryIds?: Id[]) =>
  get<PriceChartGroups | FactoryComparison>(
    `datamanager/price/getFactoryChart${chartQuery(months, 'factoryId', factoryIds)}`,
  )
/** Without ids: those who have quoted most recently. */
export const getSupplierLineChart = (months: Months, supplierIds?: Id[]) =>
  get<PriceChartGroups>(
    `datamanager/price/getSupplierLineChart${chartQuery(months, 'supplierId', supplierIds)}`,
  )
