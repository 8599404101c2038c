/*
 * Mounts the editor on stored HTML and follows it through loading, one edit and clearing,
 * comparing what is shown with what is emitted.
 */
import type { Editor } from '@tiptap/core'
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import RichEditor from './RichEditor.vue'

test('a stored text loses unsafe parts, changes only when the user edits it, and is "" when emptied', async () => {
  const modelValue =
    '<p style="text-align: center">请<b>批示</b><img src="x" onerror="alert(1)"></p><script>1</script><p><br></p>' +
    '<table><tbody><tr><th>布袋</th><td colspan="2">120 条</td></tr></tbody></table>'
  const field = mount(RichEditor, { props: { modelValue } })
  const element = field.element as HTMLElement
  const area = await vi.waitUntil(
    () => element.querySelector<HTMLElement & { editor: Editor }>('.tiptap'),
    5000, // the editor is loaded separately
  )
  expect(area.textContent).toBe('请批示布袋120 条')
  expect(area.innerHTML).not.toMatch(/onerror|script/)
  expect(area.querySelectorAll('br:not(.ProseMirror-trailingBreak)')).toHaveLength(0) // one empty line, not two
  // Loading normalizes the HTML, but that must not count as a change by the user.
  expect(field.emitted('update:modelValue')).toBeUndefined()

  // Position 1 lies inside the first paragraph. Of the two spaces one is written as &nbsp;, since
  // HTML would otherwise show them as one.
  area.editor.commands.insertContentAt(1, { type: 'text', text: '敬  ' })
  area.editor.commands.clearContent(true)
  // Each command emits one update, in this order.
  const [[written], [emptied]] = field.emitted('update:modelValue') as unknown as [string[], string[]]
  // The written text is the editor's own form: b becomes strong, and the text of table cells is
  // wrapped in paragraphs. The empty line keeps its br.
  expect(written).toMatch(
    /^<p style="text-align: center;">敬&nbsp; 请<strong>批示<\/strong><img src="x"><\/p><p><br><\/p><table/,
  )
  expect(written).toMatch(/<th><p>布袋<\/p><\/th><td colspan="2"><p>120 条<\/p><\/td>/)
  expect(emptied).toBe('')
  field.unmount() // ends the editor's timers, which outlive the test's document
})
