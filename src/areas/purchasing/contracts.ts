/*
 * Describes the list of purchase contracts: how it is searched and fetched, what each entry shows,
 * and what a tap opens. The contract number opens the contract's files, and the entry itself opens
 * its progress. Entries carry no file list, so the files are fetched for one contract when asked
 * for.
 */
import { get, getRows, path } from '@/api/requests'
import { showContractFiles } from '@/business/contractFiles'
import { isSame } from '@/common/options'
import type { Id, List, Tone } from '@/documents/shapes'
import { open } from '@/host'

interface PurchaseContract {
  id: Id
  status: Id
  statusDesc: string
  programName: string
  contractNo: string
  contractName: string
  salesType: Id
  signName: string
  supplierName: string
  contractMoney: number
  arriveDate: string
}

const isFramework = (salesType: Id) => isSame(salesType, 1)

/** The goods in a contract's name: 滤袋 in 宜兴工厂改造项目-滤袋采购合同-浙江明滤. */
export const contentOf = (contractName = '') => (contractName.split('-')[1] ?? '').replaceAll('采购合同', '')

const openFiles = (id: Id) =>
  showContractFiles(
    async () => (await get<{ fileList?: unknown }>(path`datamanager/contract/${id}`)).fileList,
  )

/**
 * Tones by status. The list uses 'good' for every status not named here, so 4 is 'good' while 2 is
 * 'bad'.
 */
const tones: Record<string, Tone> = { 0: 'plain', 1: 'info', 2: 'bad', 3: 'wait' }

export const contractList: List<PurchaseContract> = {
  title: '采购合同',
  search: { key: 'mixedTerms', placeholder: '请输入供应商名称、合同编号' },
  pageSize: 10,
  request: query => getRows('datamanager/contract/list', query),
  heading: 'programName',
  tag: ({ status, statusDesc }) => ({ label: statusDesc, tone: tones[status] ?? 'good' }),
  rows: [
    { label: '合同编号', value: 'contractNo', open: ({ id }) => openFiles(id) },
    { label: '采购内容', value: ({ contractName }) => contentOf(contractName), none: '' },
    {
      label: '合同类型',
      // Only type 1 is a framework contract; any other value, even a missing one, is shown as
      // 总价合同.
      value: ({ salesType }) => (isFramework(salesType) ? '框架合同' : '总价合同'),
      tone: ({ salesType }) => (isFramework(salesType) ? 'good' : 'info'),
    },
    { label: '签约主体', value: 'signName', none: '' },
    { label: '供应商名称', value: 'supplierName', none: '' },
    { label: '合同金额', value: 'contractMoney', kind: 'money', none: '0.00', tone: () => 'bad' },
    { label: '生效日期', value: 'arriveDate', none: '' },
  ],
  // Contracts with status 0 don't open. Number() is needed because the text '0' is truthy by
  // itself.
  open: ({ id, status }) => Number(status) && open('/pages/purchaseContract/progress', { id }),
}
