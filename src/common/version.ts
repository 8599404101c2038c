/** Compares two versions place by place: 1.10 is newer than 1.9, and 1.2 equals 1.2.0. */
export function isNewer(offered: string, running: string): boolean {
  const [theirs, ours] = [offered, running].map(version => version.split('.').map(place => parseInt(place)))
  for (let place = 0; place < Math.max(theirs!.length, ours!.length); place++) {
    // A place that isn't a number decides nothing.
    const difference = (theirs![place] ?? 0) - (ours![place] ?? 0)
    if (difference) return difference > 0
  }
  return false
}
