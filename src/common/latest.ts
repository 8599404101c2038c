/**
 * Keeps an old reply from replacing a newer one. If a new request starts before the old one has ended, the old reply or
 * failure is dropped: its caller gets undefined and changes nothing. `drop()` drops a running request, for example when
 * the user has emptied the search text.
 *
 *     const ask = latest(findCustomers)
 *     const reply = await ask(text)
 *     if (reply) customers.value = reply.rows
 */
export function latest<Query extends unknown[], Reply>(request: (...query: Query) => Promise<Reply>) {
  let newest = 0

  async function ask(...query: Query): Promise<Reply | undefined> {
    const number = ++newest
    try {
      const reply = await request(...query)
      if (number === newest) return reply
    } catch (failure) {
      if (number === newest) throw failure
    }
  }

  return Object.assign(ask, { drop: () => void newest++ })
}
