import { Editor } from '@tiptap/core'
import Image from '@tiptap/extension-image'
import { TableKit } from '@tiptap/extension-table'
import TextAlign from '@tiptap/extension-text-align'
import { TextStyleKit } from '@tiptap/extension-text-style'
import StarterKit from '@tiptap/starter-kit'

/** Makes an editor that keeps all formats of a stored text. The module is large, so only the first editor loads it. */
export const createEditor = (element: HTMLElement, label: string) =>
  new Editor({
    element,
    extensions: [
      StarterKit.configure({ trailingNode: false, link: { openOnClick: false } }),
      TextStyleKit,
      TextAlign.configure({ types: ['heading', 'paragraph'] }),
      TableKit,
      Image.configure({ inline: true, allowBase64: true }),
    ],
    editorProps: {
      attributes: { class: 'html', role: 'textbox', 'aria-multiline': 'true', 'aria-label': label },
    },
  })
