import { ability } from './native'

/** A browser asks the user itself. */
export const callPermission = ability('callPermission', async () => true)

export const dial = ability('dial', phoneNumber => {
  location.href = `tel:${phoneNumber}`
})
