/*
 * Checks the sentence that each type of approval step shows.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import FlowSteps from './FlowSteps.vue'

// Every row has the reason 同意, but a waiting, withdrawn or submitted step leaves it out. The
// operate type may be a text.
test.each([
  [{ operateType: 1, nodeName: '部门经理' }, '周明(部门经理)审核通过同意'],
  [{ operateType: '2', nodeName: '' }, '周明驳回审核同意'],
  [{ operateType: 3, nodeName: '部门经理' }, '等待周明审核'],
  [{ operateType: 4 }, '周明委托审核同意'],
  [{ operateType: 5 }, '周明撤回审核'],
  [{ operateType: undefined }, '周明提交审核'],
])('step %j reads %s', (step, text) => {
  const page = mount(FlowSteps, { props: { steps: [{ nickName: '周明', reason: '同意', ...step }] } })
  expect(page.get('li').text()).toBe(text)
})
