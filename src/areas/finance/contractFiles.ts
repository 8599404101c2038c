import { get, path } from '@/api/requests'
import { filesIn } from '@/common/files'
import { look } from '@/composables/look'
import type { Id } from '@/documents/shapes'
import { openSheet } from '@/documents/sheet'
import { showToast } from '@/host'

/** Shows what was signed with a supplier. */
export async function openContractFiles(contractId?: Id): Promise<void> {
  if (!contractId) return showToast('该合同无合同附件')
  const { fileList } = await get<{ fileList?: object[] }>(path`datamanager/contract/${contractId}`)
  const [file, ...others] = filesIn(fileList)
  if (!file) return showToast('该合同无合同附件')
  if (!others.length) return look(file)
  await openSheet({
    title: '合同附件',
    initial: () => ({ fileList }),
    sections: [{ rows: [{ value: 'fileList', kind: 'files' }] }],
  })
}
