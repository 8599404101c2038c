/**
 * The newest question wins. A reply, or a failure, that comes after a newer question was asked is dropped:
 * its caller gets undefined and leaves the screen as it is. `drop()` forgets a question under way, as when
 * the search text was emptied.
 *
 *     const ask = latest(findCustomers)
 *     const reply = await ask(text)
 *     if (reply) customers.value = reply.rows
 */
export function latest<Question extends unknown[], Reply>(
  request: (...question: Question) => Promise<Reply>,
) {
  let newest = 0

  async function ask(...question: Question): Promise<Reply | undefined> {
    const mine = ++newest
    try {
      const reply = await request(...question)
      if (mine === newest) return reply
    } catch (failure) {
      if (mine === newest) throw failure
    }
  }

  return Object.assign(ask, { drop: () => void newest++ })
}
