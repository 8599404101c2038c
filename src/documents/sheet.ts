import { askWith, front } from '@/host'
import { asAnyPage } from './kind'
import type { Page } from './shapes'

/** Asks for something in a sheet over the screen; true once it was saved. */
export async function openSheet<Doc>(page: Page<Doc>): Promise<boolean> {
  const given = { page: asAnyPage(page) }
  return !!(await askWith<boolean>(front.value!, () => import('./PageSheet.vue'), given))
}
