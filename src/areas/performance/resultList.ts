/*
 * Describes a list of yearly results for the page that shows it: how rows are fetched, keyed,
 * drawn and opened. A request sends its filters, gives each row a year, and passes the rows to
 * `found` before returning them; both early exits skip `found`.
 */
import { latest } from '@/common/latest'
import { open } from '@/host'
import type { List } from '@/documents/shapes'
import { getPbcResultList, type PbcFilters, type PbcResultRow } from './api'
import { yearOf } from './levels'
import ResultCard from './ResultCard.vue'

/** Whoever shows the list also draws what it found. */
export function resultList(found: (rows: PbcResultRow[]) => void): List<PbcResultRow> {
  // Wrapped once per list rather than per request, since telling which question is the newest
  // takes one wrapper that sees them all.
  const ask = latest(getPbcResultList)
  return {
    rows: [{ component: ResultCard }],
    rowKey: row => row.employeeId || row.userId || 0,
    // All of them come at once.
    async request({ pageNum, pageSize: _, ...filters }) {
      if (pageNum > 1) return { rows: [] }
      const reply = await ask(filters)
      if (!reply) return { rows: [] } // a newer question is under way
      const { pbcYear } = filters as PbcFilters
      // A row for which `yearOf` gives nothing takes the year of the filter.
      const rows = reply.map(row => ({ ...row, currPbcYear: yearOf(row) || pbcYear }))
      found(rows)
      return { rows, total: rows.length }
    },
    open: row =>
      open('/pages/pbc/resultDetail', {
        pbcYear: yearOf(row),
        userId: row.employeeId || row.userId,
        nickName: row.employeeName || row.nickName,
        deptName: row.deptName || '-',
        postName: row.postName || '-',
        personIdentity: 2,
      }),
    empty: '暂无数据',
  }
}
