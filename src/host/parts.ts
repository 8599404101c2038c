import type { Component } from 'vue'
import { front, askToLeave } from './stack'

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

/**
 * A release takes away the files with which an open app began: none of its parts would come any more. The app begins
 * anew then, and what was being written comes back from the device.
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
// The bundler tells of every part that doesn't come, whoever has asked for it.
addEventListener('vite:preloadError', () => void beginAnewIfReplaced())
