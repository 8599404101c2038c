/** Loads at the first call, and answers the same for every further call. After a failure the next call tries again. */
export function once<T>(load: () => Promise<T>): () => Promise<T> {
  let answer: Promise<T> | undefined
  return () =>
    (answer ??= load().catch(failure => {
      answer = undefined
      throw failure
    }))
}
