/** Compares two versions number by number: 1.10 is newer than 1.9, and 1.2 equals 1.2.0. */
export function isNewer(offered: string, running: string): boolean {
  const [theirs, ours] = [offered, running].map(version => version.split('.').map(part => parseInt(part)))
  for (let index = 0; index < Math.max(theirs!.length, ours!.length); index++) {
    // A part that isn't a number makes no difference.
    const difference = (theirs![index] ?? 0) - (ours![index] ?? 0)
    if (difference) return difference > 0
  }
  return false
}
