import { documentsOf, kindOf } from '../documents'
import { filesOf } from '../files'
import { mayRead } from '../flowRecords'
import { flowOf, openTaskFor } from '../flows'
import { refuse, route } from '../http'
import { hasRole, type Role } from '../people'
import { listIn } from '../input'

// The files of signed contracts. One request reads them and one replaces them, for all kinds of contracts.

/** The roles that may read all contracts of a type. */
const readerRoles: [flowType: string, role: Role][] = [
  ['salesContract', 'sales'],
  ['receiveContract', 'sales'],
  ['purchaseContract', 'purchasing'],
  ['indirectPurchaseContract', 'purchasing'],
]

function contractOf(id: unknown) {
  for (const [flowType, readerRole] of readerRoles) {
    const documents = documentsOf(kindOf(flowType))
    const contract = documents.get(id)
    if (contract) return { documents, contract, readerRole, flow: flowOf(flowType, contract.id) }
  }
  return refuse('合同不存在')
}

route('POST', 'datamanager/contract/getFileList', ({ user, body }) => {
  const { contract, readerRole, flow } = contractOf(body.id)
  if (!hasRole(user, readerRole) && !(flow && mayRead(flow, user))) refuse('您无权查看该合同')
  const files = filesOf(String(contract.fields.signedKeys ?? ''))
  return { data: files.map(({ fileKey, fileName }) => ({ fileKey, fileName })) }
})

/** Only the person who archives a contract can replace its files, and only until it is archived. */
route('POST', 'datamanager/contract/updateContractFile', ({ user, body }) => {
  const { documents, contract, flow } = contractOf(body.id)
  if (openTaskFor(flow, user)?.node !== '归档') refuse('只有归档时可以更新签约文件')
  const keys = listIn(body.fileKey)
  if (!keys.length || filesOf(keys.join(',')).length !== keys.length) refuse('文件不存在，请重新上传')
  documents.change(contract.id, { fields: { ...contract.fields, signedKeys: keys.join(',') } })
})
