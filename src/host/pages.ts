import type { Component } from 'vue'

/** What the registry tells of a screen. */
export interface Page {
  /** For screen readers, and in the title bar that the host draws. */
  title: string
  /** The host draws its title bar. Most screens have one of their own, with icons and filters. */
  hostBar?: boolean
  /** One of the tabs. */
  tab?: boolean
  /** Pulling down loads the screen anew, also when it doesn't listen to the pull itself. */
  refresh?: boolean
  /** The screen as a whole doesn't scroll. */
  fixed?: boolean
  /** Registered without content: what it says instead. */
  empty?: string
}

export interface Tab {
  path: string
  text: string
  icon: Component
}

/** What the app gives its host at start-up. */
export interface HostSettings {
  pages: Record<string, Page>
  /** Loads a screen's component; nothing when it isn't built yet. */
  load: (path: string) => Promise<(() => Promise<{ default: Component }>) | undefined>
  /** Where going back from the only screen leads. */
  home: () => string
  entry: string
}

/** Splits an address within the app into its registered path and its decoded values. */
export function parseAddress(address: string): { path: string; params: Record<string, string> } {
  const [path = '', query = ''] = address.replace(/^\/+/, '').split(/\?(.*)/s)
  const params: Record<string, string> = {}
  for (const pair of query.split('&')) {
    const [name = '', value = ''] = pair.split(/=(.*)/s)
    if (name && !(decode(name) in params)) params[decode(name)] = decode(value)
  }
  return { path, params }
}

export function formatAddress(path: string, params: Record<string, string>): string {
  const query = Object.entries(params)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
    .join('&')
  return query ? `${path}?${query}` : path
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // a stray "%" is meant as written
  }
}
