import type { DocumentKind } from '../../kind'
import { purchaseContract } from '../../purchases'
import { layDeliveries } from './deliveries'

/** A signed contract brings its goods. */
export const deliveredContract: DocumentKind = {
  ...purchaseContract,
  settled: ({ fields }, state) => state === 'approved' && layDeliveries(fields),
}

/** What a factory buys by itself. */
export const indirectContract: DocumentKind = {
  flowType: 'indirectPurchaseContract',
  path: 'indirectcontract',
  requests: 'read',
  title: 'contractName',
  files: { fileList: 'signedKeys', otherFileList: 'otherKeys' },
  status: purchaseContract.status,
  list: { of: 'all' },
  view: ({ fileList, otherFileList, ...contract }) => {
    const { id, createTime, programName } = contract
    return { id, createTime, programName, contract, fileList, otherFileList }
  },
}
