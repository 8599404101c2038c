export { default as Host } from './Host.vue'
export { parseAddress, type HostSettings, type Page, type Tab } from './pages'
export type { Choice, Question } from './dialogs'
export { showToast, withLoading } from './notices'
export { onHide, onPageScroll, onPullDown, onReachBottom, onShow, useOverlay, useScreen } from './screen'
export {
  back,
  backTo,
  front,
  open,
  relaunch,
  replace,
  startStack,
  switchTab,
  type Params,
  type Screen,
} from './stack'
