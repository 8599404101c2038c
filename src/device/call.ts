import { ability } from './native'

/** A browser needs no permission: it asks the user before each call. */
export const callPermission = ability('callPermission', async () => true)

export const dial = ability('dial', phoneNumber => {
  location.href = `tel:${phoneNumber}`
})
