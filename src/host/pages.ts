import type { Component } from 'vue'

/** The registry's entry for a screen. */
export interface Page {
  /** Read out by screen readers, and shown in the title bar if `hostBar` is set. */
  title: string
  /** The host draws the title bar. Most screens have their own one, with icons and filters. */
  hostBar?: boolean
  /** One of the tabs. */
  tab?: boolean
  /** Pulling down refreshes the screen, also without an `onPullDown` of its own. */
  refresh?: boolean
  /** The screen as a whole doesn't scroll. */
  fixed?: boolean
  /** The screen has no content and shows this text. */
  empty?: string
}

export interface Tab {
  path: string
  text: string
  icon: Component
}

/** The app's settings for its host. */
export interface HostSettings {
  pages: Record<string, Page>
  /** Loads a screen's component; answers nothing if the screen has no content. */
  load: (path: string) => Promise<(() => Promise<{ default: Component }>) | undefined>
  /** The address that "back" leads to from the only screen. */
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
