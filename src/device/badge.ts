import { ability } from './native'

/** Shows a number on the icon of an installed app; 0 removes the number. */
export const setBadge = ability('setBadge', count => {
  navigator.setAppBadge?.(count).catch(() => {})
})
