import { useScreen } from '@/host'
import { useSession } from '@/store/session'
import { appLogin } from '@/store/signIn'
import { hasKept } from './useKept'

/** Signs out after a question. The question warns of unsent drafts, which the phone forgets. */
export function useSignOut(question: string) {
  const screen = useScreen()
  return async function signOut(): Promise<void> {
    const loss = hasKept() ? '您有填写后还未提交的内容，退出登录后将被清除。' : ''
    if (!(await screen.confirm(loss + question))) return
    useSession().loginOut()
    await appLogin()
  }
}
