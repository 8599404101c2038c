/*
 * Offers the years to look up and three choices that narrow from a department over a team to one
 * person. Each query carries the year and the levels chosen above, so the server does the
 * filtering and the code here merely turns its rows into options.
 */
import dayjs from 'dayjs'
import { getList } from '@/api/requests'
import type { Id, Option } from '@/common/options'
import type { ChoiceField } from '@/components/fields/fields'
import type { PbcFilters } from './api'

/** The years that have been evaluated in the app, the newest first. */
export function calendarYears(): Option[] {
  const now = dayjs().year()
  // Counts back from this year and stops before 2024: in 2026 it gives 2026 and 2025. Math.max
  // keeps at least one entry, so a clock set to 2024 or earlier still gives its own year.
  const years = Array.from({ length: Math.max(1, now - 2024) }, (_, back) => now - back)
  return years.map(year => ({ value: String(year), label: `${year}年` }))
}

interface Found {
  teamLeaderId: Id
  teamName?: string
  postName?: string
  userId: Id
  nickName: string
}
const find = (list: string, query: PbcFilters) => getList<Found>(`datamanager/pbcTarget/${list}`, query)

/** From the department over the team to one person. */
export const narrowing: ChoiceField<PbcFilters>[] = [
  {
    kind: 'choice',
    key: 'deptNames',
    label: '选择部门',
    placeholder: '全部部门',
    options: ({ pbcYear }) => getList<string>('datamanager/pbcTarget/getPbcQueryDeptList', { pbcYear }),
  },
  {
    kind: 'choice',
    key: 'teamLeaders',
    nameKey: 'teamName',
    label: '选择团队',
    placeholder: '全部团队',
    after: 'deptNames',
    // An unchosen department goes out as an empty text rather than as undefined.
    options: async ({ pbcYear, deptNames = '' }) =>
      (await find('getPbcQueryTeamList', { pbcYear, deptNames })).map(team => ({
        value: team.teamLeaderId,
        label: team.teamName || team.postName || '',
      })),
  },
  {
    kind: 'choice',
    key: 'userIds',
    nameKey: 'nickName',
    label: '选择员工',
    placeholder: '全部员工',
    after: 'teamLeaders',
    options: async ({ pbcYear, deptNames = '', teamLeaders = '' }) =>
      (await find('getPbcQueryPersonList', { pbcYear, deptNames, teamLeaders })).map(person => ({
        value: person.userId,
        label: person.nickName,
      })),
  },
]
