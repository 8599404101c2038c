import type { Component } from 'vue'
import { front, askToLeave } from './stack'

/** Stylesheets that failed to load. The bundler asks for each only once, so they are asked for again here. */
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

/** Loads a component with its styles, also after a failed try. */
export async function loadPart(load: () => Promise<{ default: Component }>): Promise<Component> {
  await Promise.all([...lost].map(askAgain))
  return (await load()).default
}

/**
 * After a release the server no longer has the files of an app that is still open, so no further part of it would
 * load. The app starts again then, and drafts come back from the phone.
 */
async function beginAnewIfReplaced(): Promise<void> {
  const script = document.querySelector<HTMLScriptElement>('script[type=module][src]')
  const file = script?.src.split('/').at(-1)
  const page = await fetch(location.pathname, { cache: 'no-store' }).then(
    reply => (reply.ok ? reply.text() : ''),
    () => '',
  )
  const isApp = page.includes('id="app"')
  if (file && isApp && !page.includes(file)) askToLeave(front.value!, () => location.reload())
}
// The bundler sends this event for every part of the app that fails to load.
addEventListener('vite:preloadError', () => void beginAnewIfReplaced())
