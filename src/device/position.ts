import { toMapDatum } from './coordinates'
import { ability, type Position } from './native'
import { systemInfo } from './system'

export type { Position }

/** Nobody waits for longer than this, also while the phone still asks its user. */
const patience = 8000

export const position = ability(
  'position',
  () =>
    new Promise<Position | 'forbidden' | undefined>(resolve => {
      if (!navigator.geolocation) return resolve(undefined)
      setTimeout(resolve, patience)
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve(toMapDatum(coords)),
        // Without a secure connection browsers refuse by themselves: there the user has forbidden nothing.
        ({ code, PERMISSION_DENIED }) =>
          resolve(code === PERMISSION_DENIED && isSecureContext ? 'forbidden' : undefined),
        { enableHighAccuracy: true, maximumAge: 60_000, timeout: patience },
      )
    }),
)

export const navigateTo = ability('navigateTo', ({ longitude, latitude }) => {
  const place = `${latitude},${longitude}`
  location.href =
    systemInfo().platform === 'ios' ? `maps://?daddr=${place}` : `geo:${place}?q=${encodeURIComponent(place)}`
})
