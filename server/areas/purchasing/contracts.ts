import { filesOf } from '../../files'
import { documentsOf } from '../../documents'
import { refuse, route, type Fields } from '../../http'
import type { DocumentKind } from '../../kind'
import { openTaskOf, flowOf, isFor } from '../../flows'
import { layDeliveries } from './deliveries'

const status = { codes: { draft: 0, review: 1, rejected: 2, withdrawn: 3, approved: 4 } }
const keysIn = (files: unknown) =>
  filesOf(String(files ?? '')).map(({ fileKey, fileName }) => ({ fileKey, fileName }))

export const purchaseContract: DocumentKind = {
  flowType: 'purchaseContract',
  path: 'contract',
  requests: 'read',
  title: 'contractName',
  adds: { statusDesc: 'stateName' },
  status,
  list: {
    of: 'all',
    suits: ({ supplierName, contractNo }, { mixedTerms = '' }) =>
      [supplierName, contractNo].some(text => String(text).includes(mixedTerms)),
  },
  settled: (contract, state) => state === 'approved' && layDeliveries(contract.fields),
  view: answer => ({
    ...answer,
    files: keysIn(answer.signedKeys),
    fileList: keysIn(answer.signedKeys),
    otherFiles: keysIn(answer.otherKeys),
  }),
}

/** What a factory buys by itself. */
export const indirectContract: DocumentKind = {
  flowType: 'indirectPurchaseContract',
  path: 'indirectcontract',
  requests: 'read',
  title: 'contractName',
  status,
  list: { of: 'all' },
  view: ({ signedKeys, otherKeys, ...contract }): Fields => ({
    id: contract.id,
    createTime: contract.createTime,
    programName: contract.programName,
    contract,
    fileList: keysIn(signedKeys),
    otherFileList: keysIn(otherKeys),
  }),
}

export const contractChange: DocumentKind = {
  flowType: 'contractChange',
  path: 'contractchange',
  requests: 'read',
  title: 'contractName',
  adds: { createBy: 'applicant' },
  list: { of: 'all' },
  view: answer => ({
    ...answer,
    files: keysIn(answer.signedKeys),
    dcFiles: keysIn(answer.formerKeys),
    otherFiles: keysIn(answer.otherKeys),
  }),
}

// Whoever archives a contract adds what was signed.
route('POST', 'datamanager/contract/updateContractFile', ({ user, body }) => {
  const kind = [purchaseContract, indirectContract].find(each => documentsOf(each).get(body.id))
  if (!kind) refuse('合同不存在')
  const flow = flowOf(kind.flowType, body.id)
  const task = flow && openTaskOf(flow)
  if (task?.node !== '归档' || !isFor(task, user.nickName)) refuse('只有归档时可以更新签约文件')
  const keys = JSON.parse(String(body.fileKey)) as string[]
  const contracts = documentsOf(kind)
  contracts.change(body.id, { fields: { ...contracts.get(body.id)!.fields, signedKeys: keys.join(',') } })
})
