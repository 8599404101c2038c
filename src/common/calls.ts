/*
 * Chooses by platform and brand how the user agrees to a call: directly on iOS, otherwise through
 * a choice on the screen, preceded on Huawei phones by a permission request.
 */
import { callPermission, dial } from '@/device/call'
import { openSettings, systemInfo } from '@/device/system'
import { withLoading, type useScreen } from '@/host'

/** Calls a number after the user has agreed. */
export async function makePhoneCall(
  screen: Pick<ReturnType<typeof useScreen>, 'confirm' | 'choose'>,
  phoneNumber: string,
): Promise<void> {
  const { platform, brand } = systemInfo()
  if (platform === 'ios') return dial(phoneNumber) // an iPhone asks the user itself
  if (/huawei/i.test(brand) && !(await withLoading('为了能够拨打电话需要您授权,请允许', callPermission()))) {
    const question = { message: '拨打电话需要授予权限，是否前往设置？' }
    if (await screen.confirm(question)) openSettings()
    // Nothing is dialled after a refusal, even if the user goes to the settings; the call has to
    // be started again.
    return
  }
  if (await screen.choose([{ text: `呼叫${phoneNumber}`, value: true }])) dial(phoneNumber)
}
