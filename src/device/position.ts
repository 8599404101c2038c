import { toMapDatum } from './coordinates'
import { ability, type Position } from './native'
import { systemInfo } from './system'

export type { Position }

/** The longest wait for a position, in milliseconds. It also counts while the phone asks the user for permission. */
const longestWait = 8000

export const position = ability(
  'position',
  () =>
    new Promise<Position | 'forbidden' | undefined>(resolve => {
      if (!navigator.geolocation) return resolve(undefined)
      setTimeout(resolve, longestWait)
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve(toMapDatum(coords)),
        // On an insecure connection the browser itself refuses; the user hasn't forbidden anything.
        ({ code, PERMISSION_DENIED }) =>
          resolve(code === PERMISSION_DENIED && isSecureContext ? 'forbidden' : undefined),
        { enableHighAccuracy: true, maximumAge: 60_000, timeout: longestWait },
      )
    }),
)

export const navigateTo = ability('navigateTo', ({ longitude, latitude }) => {
  const place = `${latitude},${longitude}`
  location.href =
    systemInfo().platform === 'ios' ? `maps://?daddr=${place}` : `geo:${place}?q=${encodeURIComponent(place)}`
})
