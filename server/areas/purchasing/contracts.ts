import type { ServedKind } from '../../kind'
import { purchaseContract } from '../../purchases'
import { createDeliveries } from './deliveries'

/** A purchase contract. Its approval creates the deliveries. */
export const deliveredContract: ServedKind = {
  ...purchaseContract,
  onStateChange: ({ fields }, state) => state === 'approved' && createDeliveries(fields),
}

/** A contract for things that a factory buys itself. */
export const indirectContract: ServedKind = {
  flowType: 'indirectPurchaseContract',
  path: 'indirectcontract',
  requests: 'read',
  title: 'contractName',
  files: { fileList: 'signedKeys', otherFileList: 'otherKeys' },
  status: purchaseContract.status,
  list: { shows: 'all' },
  view: ({ fileList, otherFileList, ...contract }) => {
    const { id, createTime, programName } = contract
    return { id, createTime, programName, contract, fileList, otherFileList }
  },
}
