import { get, path } from '@/api/requests'
import { filesIn } from '@/common/files'
import { showContractFiles } from '@/business/contractFiles'
import { openFile } from '@/composables/openFile'
import type { Id } from '@/documents/shapes'
import { showToast, unlessLeft, withLoading } from '@/host'

/** Answers nothing if the user has gone elsewhere meanwhile. */
async function filesOf(contractId?: Id) {
  if (!contractId) return []
  const asked = get<{ fileList?: object[] }>(path`datamanager/contract/${contractId}`)
  const contract = await unlessLeft(withLoading('加载中...', asked))
  return contract && filesIn(contract.fileList)
}

/** Shows a list of the files of a contract. */
export async function listContractFiles(contractId?: Id): Promise<void> {
  const files = await filesOf(contractId)
  if (!files) return
  if (files.length) await showContractFiles(() => files)
  else showToast('该合同无合同附件')
}

/** Shows the files of a contract to approvers. A single file opens at once, without a list. */
export async function openContractFiles(contractId?: Id): Promise<void> {
  const files = await filesOf(contractId)
  if (!files) return
  if (files.length === 1) await openFile(files[0]!)
  else await showContractFiles(() => files)
}
