/** Loads at the first call and keeps the answer; a load that failed is tried again by the next call. */
export function once<T>(load: () => Promise<T>): () => Promise<T> {
  let kept: Promise<T> | undefined
  return () =>
    (kept ??= load().catch(failure => {
      kept = undefined
      throw failure
    }))
}
