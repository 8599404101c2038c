import { onMounted, ref } from 'vue'
import { lockOrientation } from '@/device/system'
import { onHide, showToast, useScreen } from '@/host'

/** Turns the phone's screen sideways for wide charts. A double tap turns it back, and so does leaving. */
export function useFullScreen() {
  const isFull = ref(false)
  const { element } = useScreen()

  async function turn(full: boolean, notice = full ? '双击屏幕可退出全屏' : '已退出全屏') {
    if (!(await lockOrientation(full ? 'landscape' : 'portrait')) && full) {
      return showToast('此设备不能自动横屏，请将手机横置')
    }
    isFull.value = full
    showToast(notice)
  }
  const leave = () => isFull.value && turn(false)
  onMounted(() => element.value?.addEventListener('dblclick', leave))
  onHide(leave)

  return { isFull, turn }
}
