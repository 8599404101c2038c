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

/** What the phone last told: without a fix it takes its time, and nobody waits twice for the same answer. */
export async function located(): Promise<Place> {
  const known = await answer
  // What was forbidden may be allowed by now, and is answered at once.
  return !answer || known === 'forbidden' ? relocate() : known
}

/** The same for a list that stays open while the truck moves. */
export const locate = () => (performance.now() - asked > 60_000 ? relocate() : located())

/** As requests carry it; empty without one. */
export function inQuery(place: Place) {
  const { longitude = '', latitude = '' } = typeof place === 'object' ? place : {}
  return { posiLongitude: longitude, posiLatitude: latitude }
}
