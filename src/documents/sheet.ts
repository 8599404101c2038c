import { askWith, front } from '@/host'
import type { List, Page, PagedColumns } from './shapes'

/** The button that closes a sheet and does nothing else. */
export const cancel = { label: '取消', run: () => undefined, closesSheet: true, quiet: true }

let isOpening = false
/** Opens a page in a sheet. Answers true if it was saved. */
export async function openSheet<Doc>(page: Page<Doc>): Promise<boolean> {
  if (isOpening) return false // the second tap of a double tap
  isOpening = true
  const onOpened = () => void (isOpening = false)
  const properties = { page, onOpened }
  const answer = askWith<boolean>(front.value!, () => import('./pages/PageSheet.vue'), properties)
  return !!(await answer.finally(onOpened))
}

/** Shows a list in a sheet over the screen. */
export const openList = <Doc>(title: string, list: List<Doc>) =>
  askWith<void>(front.value!, () => import('./lists/ListSheet.vue'), { title, list })

/** Shows figures in columns in a sheet over the screen. */
export const openTable = <Doc>(title: string, table: PagedColumns<Doc>) =>
  askWith<void>(front.value!, () => import('./lists/ListSheet.vue'), { title, table })
