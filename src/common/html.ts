import DOMPurify from 'dompurify'
import { isWebAddress } from './links'

const tags =
  'p div span br hr h1 h2 h3 h4 h5 h6 blockquote pre code b strong i em u s del sub sup font ' +
  'ul ol li table caption colgroup col thead tbody tfoot tr th td a img'
const attributes = 'style color align href src alt title width height colspan rowspan start'
// These styles format a text. Others could cover the rest of the screen, or load a file.
const styles = /^(color|background-color|width|height|list-style-type|font-.+|text-.+)$/

const purifier = DOMPurify(window)

purifier.addHook('afterSanitizeAttributes', element => {
  const { style } = element as HTMLElement
  for (const name of Array.from(style)) {
    if (!styles.test(name)) style.removeProperty(name)
  }
  if (element.tagName !== 'A') return
  if (isWebAddress(element.getAttribute('href'))) {
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  } else {
    element.removeAttribute('href')
  }
})

/** Makes HTML from a record safe to show or to edit. Formatted text, lists, tables, pictures and web links stay. */
export const sanitise = (html: string | null | undefined): string =>
  purifier.sanitize(html ?? '', {
    ALLOWED_TAGS: tags.split(' '),
    ALLOWED_ATTR: attributes.split(' '),
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })
