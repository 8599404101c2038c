/*
 * Checks the names that flowTypeName gives: pbcType 2 counts as number or as text, and an unknown
 * type yields an empty string.
 */
import { expect, test } from 'vitest'
import { flowTypeName } from './flowTypes'

test.each([
  ['leaveApplication', undefined, '请假申请'],
  ['pbctargetReview', undefined, '个人PBC绩效目标'],
  ['pbctargetReview', { pbcType: 2 }, '部门经营管理目标'],
  ['pbctargetReview', { pbcType: '2' }, '部门经营管理目标'],
  ['unheardOf', undefined, ''],
])('%s with %o is called %s', (flowType, variables, name) => {
  expect(flowTypeName(flowType, variables)).toBe(name)
})
