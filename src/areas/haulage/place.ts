import { position, type Position } from '@/device/position'

/** Where the driver is, as the phone has told it; nothing while it doesn't know. */
export type Place = Position | 'forbidden' | undefined

let asked = -Infinity
let answer: Promise<Place> | undefined

/** Asks the phone anew. */
export function relocate(): Promise<Place> {
  asked = performance.now()
  return (answer = position())
}

/** What the phone told in the last minutes: without a fix it takes its time, and nobody waits twice for an answer. */
export async function locate(minutes = 1): Promise<Place> {
  const known = performance.now() - asked < minutes * 60_000 ? await answer : 'forbidden'
  // What was forbidden may be allowed by now, and is answered at once.
  return known === 'forbidden' ? relocate() : known
}

/** As requests carry it; empty without one. */
export function inQuery(place: Place) {
  const { longitude = '', latitude = '' } = typeof place === 'object' ? place : {}
  return { posiLongitude: longitude, posiLatitude: latitude }
}
