import { ability } from './native'

/** A browser has no one-tap login: carriers tell the phone's number to native apps only. */
export const prepareOneTap = ability('prepareOneTap', async () => false)

export const oneTapLogin = ability('oneTapLogin', async () => {
  throw new Error('One-tap login is not available in a browser')
})
