export { default as Host } from './Host.vue'
export { formatAddress, parseAddress, type HostSettings, type Page, type Tab } from './pages'
export type { Choice, Question } from './dialogs'
export { showToast, withLoading } from './notices'
export { onHide, onPageScroll, onPullDown, onReachBottom, onShow, useOverlay, useScreen } from './screen'
export {
  back,
  backTo,
  cover,
  front,
  open,
  relaunch,
  replace,
  startStack,
  switchTab,
  uncover,
  type Params,
  type Screen,
} from './stack'
