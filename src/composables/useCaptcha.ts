import { ref } from 'vue'
import { getPhoneCaptcha } from '@/api/workbench'
import { checkPhone } from '@/common/checks'
import { Failure } from '@/common/request'
import { showToast, withLoading } from '@/host'
import { useCountdown } from './useCountdown'

/** Asking for a code by SMS, with the pause before the next one. */
export function useCaptcha() {
  const { seconds, start } = useCountdown()
  /** The number that got the last code. Another number needs no pause, as after a typing error. */
  const asked = ref('')
  const pausesFor = (phone: string) => seconds.value < 60 && phone === asked.value

  function phoneProblem(phone: string): string | undefined {
    if (!phone) return '请输入手机号!'
    if (!checkPhone(phone)) return '请输入正确的手机号!'
  }

  /** Sends a code. Answers true if the user has a valid one, new or old. */
  async function request(phone: string, options: { known?: boolean } = {}): Promise<boolean> {
    try {
      await withLoading('获取中...', getPhoneCaptcha(phone, options.known ? 1 : undefined))
      showToast('获取验证码成功!')
      asked.value = phone
      start()
      return true
    } catch (failure) {
      const { code, message } = failure as Failure
      if (code === 502) showToast('用户未注册，请联系管理员', undefined, 2000)
      return code === 500 && message === '验证码未过期,请勿频繁获取'
    }
  }

  return { seconds, start, pausesFor, phoneProblem, request }
}
