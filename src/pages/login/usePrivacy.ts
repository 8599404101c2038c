import { useScreen } from '@/host'
import { useSession } from '@/store/session'

/** Asks whether the phone's data may be used, until its user has agreed once. */
export function usePrivacy() {
  const screen = useScreen()
  const session = useSession()
  return async function agreed(): Promise<boolean> {
    if (!session.mayUsePhone) session.hasAgreed = !!(await screen.ask(() => import('./UserAgree.vue')))
    return session.mayUsePhone
  }
}
