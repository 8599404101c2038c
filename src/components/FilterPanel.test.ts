/*
 * Mounts the filter panel with a few choice fields and watches two effects of a dependency: which
 * values are dropped from the model, and when a function that supplies options is called.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { AnyDoc, AnyField } from './fields/fields'
import FilterPanel from './FilterPanel.vue'

// The host is replaced, and whatever it would load late renders nothing.
vi.mock('@/host', () => ({ late: () => ({ render: () => null }), showToast: vi.fn() }))

test('a filter is emptied when one that it depends on changes, directly or through another filter', async () => {
  const options = [{ value: 1, label: '一' }]
  const fields: AnyField[] = [
    { kind: 'choice', key: 'dept', label: '部门', options },
    { kind: 'choice', key: 'team', label: '团队', options, after: 'dept' },
    { kind: 'choice', key: 'person', nameKey: 'name', label: '员工', options, after: 'team' },
    { kind: 'choice', key: 'level', label: '等级', options },
  ]
  const panel = mount(FilterPanel, {
    props: { fields, modelValue: { dept: 1, team: 1, person: 1, name: '一', level: 1 } },
  })
  await panel.get('[aria-label=清除部门]').trigger('click')
  // Clearing dept drops team, then person, which depends on team, and also the name stored beside
  // person. Level depends on nothing and stays. All this arrives as one update, not one for each
  // filter.
  expect(panel.emitted('update:modelValue')).toEqual([[{ level: 1 }]])
})

test('options load when their filter is opened, and again when a value that they depend on changes', async () => {
  const teams = vi.fn(({ dept }: AnyDoc) => [`${dept}队`])
  const fields: AnyField[] = [{ kind: 'choice', key: 'team', label: '团队', options: teams }]
  const panel = mount(FilterPanel, { props: { fields, modelValue: { dept: '一' } } })
  expect(teams).not.toHaveBeenCalled()
  await panel.get('button').trigger('click')
  expect(teams).toHaveLastReturnedWith(['一队'])
  // The filter is still open here, so the new dept alone makes its options load again.
  await panel.setProps({ modelValue: { dept: '二' } })
  expect(teams).toHaveLastReturnedWith(['二队'])
})
