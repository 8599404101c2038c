import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { Field } from './filterFields'
import FilterPanel from './FilterPanel.vue'

vi.mock('@/host', () => ({}))

test('a choice is taken back when a filter that it depends on changes, and so are those that depend on it', async () => {
  const options = [{ value: 1, label: '一' }]
  const fields: Field[] = [
    { kind: 'select', key: 'dept', title: '部门', options },
    { kind: 'select', key: 'team', title: '团队', options, dependsOn: ['dept'] },
    { kind: 'select', key: 'person', title: '员工', options, dependsOn: ['team'] },
    { kind: 'select', key: 'level', title: '等级', options },
  ]
  const panel = mount(FilterPanel, {
    props: { fields, modelValue: { dept: 1, team: 1, person: 1, level: 1 } },
  })
  await panel.get('[aria-label=清除部门]').trigger('click')
  expect(panel.emitted('update:modelValue')).toEqual([[{ level: 1 }]])
})
