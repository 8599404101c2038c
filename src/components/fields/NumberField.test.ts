/*
 * Drives the number field through events on its input and buttons, and checks the shown text, the
 * selection and the emitted changes. Only the last test writes the changes back into `doc`, as a
 * parent would, because its rounding builds on the typed value.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { nextTick, reactive } from 'vue'
import NumberField from './NumberField.vue'

test('an amount that the "next" key has selected is replaced by the typed one', async () => {
  const field = { key: 'price', kind: 'money' } as const
  // The input must be part of the document, or it couldn't take the focus.
  const page = mount(NumberField, {
    props: { field, doc: { price: 1500 }, look: {} },
    attachTo: document.body,
  })
  const { element } = page.get('input')
  expect(element.value).toBe('1,500.00')
  element.setSelectionRange(0, element.value.length) // browsers do this after the "next" key
  element.focus()
  await nextTick()
  // Focus turns the eight characters of 1,500.00 into the four of 1500, and the selection must
  // still cover all of them.
  expect([element.value, element.selectionStart, element.selectionEnd]).toEqual(['1500', 0, 4])
})

test('a tap on the label of a counter changes nothing', async () => {
  const field = { key: 'trucks', kind: 'number', step: 1 } as const
  const page = mount(NumberField, { props: { field, doc: { trucks: 3 }, look: { label: '车数' } } })
  // A click on a label also clicks the control that belongs to it, which must not be a step
  // button.
  await page.get('label').trigger('click')
  expect(page.emitted('change')).toBeUndefined()
  await page.get('[aria-label=增加车数]').trigger('click')
  expect(page.emitted('change')).toEqual([[{ trucks: 4 }]])
})

test('a padded number is rounded when the field is left, not cut off while it is typed', async () => {
  const doc = reactive({ water: '' as string | number })
  const field = { key: 'water', kind: 'number', padded: true } as const
  const onChange = (entered: object) => void Object.assign(doc, entered)
  const page = mount(NumberField, { props: { field, doc, look: {}, onChange } })
  const input = page.get('input')
  input.element.value = '3.456'
  await input.trigger('input')
  expect(doc.water).toBe(3.456)
  await input.trigger('change')
  await input.trigger('blur')
  // Rounding gives 3.46, where cutting off would give 3.45.
  expect([doc.water, input.element.value]).toEqual([3.46, '3.46'])
})
