export { default as Host } from './Host.vue'
export { default as TabBar } from './TabBar.vue'
export { formatAddress, parseAddress, type HostSettings, type Page, type Tab } from './pages'
export { askWith, choose as chooseOn, confirm as confirmOn, type Choice, type Question } from './dialogs'
export { late, loadAhead } from './late'
export { notice, showToast, withLoading } from './notices'
export { onHide, onPageScroll, onPullDown, onShow, useLeaveQuestion, useOverlay, useScreen } from './screen'
export {
  back,
  backTo,
  cover,
  front,
  goBack,
  interrupt,
  leaveTo,
  movesEnded,
  open,
  refreshFront,
  relaunch,
  replace,
  resume,
  startStack,
  switchTab,
  uncover,
  unlessLeft,
  type Params,
  type Screen,
} from './stack'
