import { ability } from './native'

/** The number on the app's icon; 0 takes it away. Only an installed app has an icon to mark. */
export const setBadge = ability('setBadge', count => {
  navigator.setAppBadge?.(count).catch(() => {})
})
