/*
 * Mounts the choice field with different sources of options. A stored choice must stay visible
 * when the options lack it, fail to load or come empty, and a list that is opened later must offer
 * the current data. The tests let pending promises settle before they read the page.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { Failure } from '@/common/request'
import ChoiceField from './ChoiceField.vue'

test('a single name that isn’t offered any more still shows, and can be removed', async () => {
  const field = { key: 'signers', kind: 'choices', options: () => Promise.resolve(['陈静']) } as const
  const page = mount(ChoiceField, { props: { field, doc: { signers: '周明' }, look: { label: '会签人员' } } })
  await flushPromises()
  expect(page.text()).toContain('周明')
  await page.get('[aria-label^=清除]').trigger('click')
  // One event with one argument: the field is emptied to a text, not to a list.
  expect(page.emitted('change')).toEqual([[{ signers: '' }]])
})

test.each([
  ['can’t be loaded', () => Promise.reject(new Failure('offline', ''))],
  ['comes empty', () => Promise.resolve([])],
])('a choice still shows as made when its list %s', async (_, options) => {
  const field = { key: 'projectId', kind: 'choice', options } as const
  const page = mount(ChoiceField, { props: { field, doc: { projectId: 7 }, look: { label: '项目' } } })
  await flushPromises()
  // The document holds only the value 7 and no name, so a general word stands for the choice.
  expect(page.text()).toContain('已选择')
})

test('a form offers what a colleague has added or corrected since it was opened', async () => {
  const offered = [{ value: 1, label: '清远药剂', record: { accountCode: '6222' } }]
  // Each load gets its own copy, as from a server. With shared objects the changes below could
  // show without a new load.
  const options = () => Promise.resolve(structuredClone(offered))
  const field = { key: 'supplier', kind: 'choice', options } as const
  const props = { field, doc: {}, look: { label: '供应商' } }
  // The stub prints its options as JSON, so even the nested account code can be found in the
  // page's text.
  const stubs = { RecordPicker: { props: ['options'], template: '<p>{{ options }}</p>' } }
  const page = mount(ChoiceField, { props, global: { stubs } })
  await flushPromises()
  const opened = async () => {
    await page.get('button').trigger('click')
    await flushPromises()
    return page.text()
  }
  offered[0]!.record.accountCode = '6228'
  expect(await opened()).toContain('6228')
  offered.push({ value: 2, label: '新安石灰', record: { accountCode: '6230' } })
  expect(await opened()).toContain('新安石灰')
})
