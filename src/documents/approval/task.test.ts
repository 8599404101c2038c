/*
 * Checks that `isAssignedTo` splits the assignees at Latin and Chinese separators, compares whole
 * names, and matches nothing for an empty name.
 */
import { expect, test } from 'vitest'
import type { FlowRecord } from '@/api/workflow'
import { isAssignedTo } from './task'

test.each([
  ['王伟', true],
  ['周明,王伟', true],
  ['周明，王伟、陈静', true],
  ['王伟明', false],
  ['', false],
])('a task of "%s" waits for 王伟: %s', (assignee, waits) => {
  expect(isAssignedTo({ assignee } as FlowRecord, '王伟')).toBe(waits)
  expect(isAssignedTo({ assignee } as FlowRecord, '')).toBe(false)
})
