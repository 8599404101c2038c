/*
 * Describes the searchable list of projects: rows come from the server in pages of 20, their three
 * sums are formatted for display, and a tap on a project leads to the list of requisitions with
 * its id as `programId`.
 */
import { getRows } from '@/api/requests'
import { formatNumber } from '@/common/money'
import type { Id, List } from '@/documents/shapes'
import { open } from '@/host'

interface Project {
  id: Id
  programName: string
  managerName: string
  contractMoney: number
  budget: number
  purchaseMoney: number
}

export const projectList: List<Project> = {
  title: '项目列表',
  search: { key: 'programName', placeholder: '请输入项目名称' },
  pageSize: 20,
  request: query => getRows('datamanager/program/list', query),
  heading: 'programName',
  aside: 'managerName',
  rows: [
    { label: '合同金额', value: ({ contractMoney }) => formatNumber(contractMoney) },
    { label: '预计成本', value: ({ budget }) => formatNumber(budget) },
    { label: '已签合同', value: ({ purchaseMoney }) => formatNumber(purchaseMoney) },
  ],
  open: ({ id }) => open('/pages/apply/list', { programId: id }),
}
