import { documentsOf, type Document } from '../documents'
import { filesOf } from '../files'
import { mayRead } from '../flowRecords'
import { flowOf, isFor, openTaskOf, type Flow } from '../flows'
import { refuse, route, type Fields } from '../http'
import { hasRole, type Role } from '../people'
import { kinds } from './documents'

// The signed copies of contracts, whatever their kind: one request reads them, another replaces them.

/** Whose work it is to look contracts up. */
const readers: Record<string, Role> = {
  salesContract: 'sales',
  receiveContract: 'sales',
  purchaseContract: 'purchasing',
  indirectPurchaseContract: 'purchasing',
}

interface Found {
  contract: Document
  reader: Role
  flow?: Flow
  change: (fields: Fields) => void
}
function contractOf(id: unknown): Found {
  for (const kind of kinds) {
    const reader = readers[kind.flowType]
    const contract = reader && documentsOf(kind).get(id)
    if (!contract) continue
    return {
      contract,
      reader,
      flow: flowOf(kind.flowType, contract.id),
      change: fields => void documentsOf(kind).change(id, { fields: { ...contract.fields, ...fields } }),
    }
  }
  return refuse('合同不存在')
}

route('POST', 'datamanager/contract/getFileList', ({ user, body }) => {
  const { contract, reader, flow } = contractOf(body.id)
  if (!hasRole(user, reader) && !(flow && mayRead(flow, user))) refuse('您无权查看该合同')
  const files = filesOf(String(contract.fields.fileKey ?? ''))
  return { data: files.map(({ fileKey, fileName }) => ({ fileKey, fileName })) }
})

/** Only whoever files the contract replaces its signed copies, and only until that is done. */
route('POST', 'datamanager/contract/updateContractFile', ({ user, body }) => {
  const { flow, change } = contractOf(body.id)
  const task = flow && openTaskOf(flow)
  if (task?.node !== '归档' || !isFor(task, user.nickName)) refuse('只有归档人可以更换签约文件')
  const keys = keysIn(body.fileKey)
  if (!keys.length || filesOf(keys.join(',')).length !== keys.length) refuse('文件不存在，请重新上传')
  change({ fileKey: keys.join(',') })
})

function keysIn(text: unknown): string[] {
  try {
    const keys: unknown = JSON.parse(String(text))
    if (Array.isArray(keys)) return keys.map(String)
  } catch {
    // said below
  }
  return refuse('文件列表格式有误')
}
