import { getList, getRows } from '@/api/requests'
import { groupBy } from '@/common/groups'
import type { Id, PagedColumns } from '@/documents/shapes'

const path = 'datamanager/salesPerformance'

/** The yearly targets of a salesperson, with the figures that were reached so far. */
export interface Target {
  id: Id
  yearly: Id
  salesName?: string
  addguest: number
  planAddGuest: number
  deliveryTonsNumber: number
  planAddAgent: number
}

/** Raises a plan to the reached figure if that is higher, so that the progress bar is full. */
function asTarget(row: Partial<Target> & Pick<Target, 'id' | 'yearly'>): Target {
  const [addguest, planAddGuest, deliveryTonsNumber, planAddAgent] = [
    row.addguest,
    row.planAddGuest,
    row.deliveryTonsNumber,
    row.planAddAgent,
  ].map(value => Number(value) || 0) as [number, number, number, number]
  return {
    ...row,
    addguest,
    planAddGuest: Math.max(addguest, planAddGuest),
    deliveryTonsNumber,
    planAddAgent: Math.max(deliveryTonsNumber, planAddAgent),
  }
}

/** Loads the targets, grouped by year, the newest year first. */
export async function loadTargets() {
  const rows = await getList<Target>(`${path}/myPBCList`, { pageSize: 20000, pageNum: 1 })
  const newest = rows.map(asTarget).sort((first, second) => Number(second.yearly) - Number(first.yearly))
  return groupBy(newest, ({ yearly }) => `${yearly}年`)
}

export const wonCustomers = (performanceId: Id): PagedColumns<{ companyname?: string }> => ({
  columns: [{ label: '客户名称', value: 'companyname' }],
  ranked: '序号',
  request: page => getRows(`${path}/expandGuestList`, { ...page, performanceId }),
})
export const suppliedCustomers = (
  performanceId: Id,
): PagedColumns<{ contractCompanyName?: string; deliveryTonsNumber?: number }> => ({
  columns: [
    { label: '客户名称', value: 'contractCompanyName' },
    { label: '发货吨数', value: 'deliveryTonsNumber' },
  ],
  ranked: '序号',
  request: page => getRows(`${path}/soldAgentList`, { ...page, performanceId }),
})
