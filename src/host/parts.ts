import type { Component } from 'vue'

/** Stylesheets that did not come. The bundler asks for each only once, so its part would come back without a look. */
const lost = new Set<HTMLLinkElement>()
const remember = ({ target }: Event) =>
  target instanceof HTMLLinkElement && target.rel === 'stylesheet' && lost.add(target)
addEventListener('error', remember, true)

function askAgain(link: HTMLLinkElement): Promise<void> {
  lost.delete(link)
  return new Promise((resolve, reject) => {
    const next = link.cloneNode() as HTMLLinkElement
    next.onload = () => resolve()
    next.onerror = () => reject(new Error(`${next.href} did not come`))
    link.replaceWith(next)
  })
}

/** Loads a part of the app with all that it looks like, also after a try without a line. */
export async function loadPart(load: () => Promise<{ default: Component }>): Promise<Component> {
  await Promise.all([...lost].map(askAgain))
  return (await load()).default
}
