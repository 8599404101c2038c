import { computed, shallowReactive, watch } from 'vue'
import { getFileUrl } from '@/api/files'
import { filesIn, type StoredFile } from '@/common/files'

/**
 * The files that a record names, ready to show. The record's keys alone tell which files there are. Their names and
 * sizes, or the `addresses` of pictures, are loaded; until then, or if that fails, the files have numbered names.
 */
export function useFiles(value: () => unknown, { addresses = false } = {}) {
  const found = shallowReactive(new Map<string, StoredFile>())
  const named = computed(() => filesIn(value()))
  const unknown = computed(() =>
    named.value
      .filter(file => file.fileKey && !(addresses ? file.url : file.name) && !found.has(file.fileKey))
      .map(file => file.fileKey)
      .join(','),
  )

  const learn = (file: StoredFile) => void found.set(file.fileKey, file)
  const lookUp = async (keys: string) => {
    if (keys) (await getFileUrl(keys).catch(() => [])).forEach(learn)
  }
  watch(unknown, lookUp, { immediate: true })

  const files = computed(() =>
    named.value.map((file, place): StoredFile => {
      const known = found.get(file.fileKey)
      return {
        ...file,
        name: file.name || known?.name || `附件${place + 1}`,
        url: file.url || known?.url || '',
        size: file.size || known?.size || 0,
      }
    }),
  )
  return { files, learn }
}
