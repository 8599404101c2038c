/*
 * Checks that the stored text of related approvals survives reading and writing, and that
 * unreadable input gives an empty list instead of an error.
 */
import { expect, it } from 'vitest'
import { approvalKey, readApprovals, writeApprovals } from './relatedApprovals'

it('keeps a stored list as it was written', () => {
  const stored = '[{"id":5,"flowType":"leaveApplication","title":"请假申请"}]'
  expect(writeApprovals(readApprovals(stored))).toBe(stored)
})

it('writes an empty list as an empty text', () => {
  expect(writeApprovals(readApprovals('[]'))).toBe('')
})

// Some of these fail to parse. The object parses but is no array, and null skips parsing because
// it isn't a string.
it('reads an empty list from a text that is no list', () => {
  for (const broken of ['{oops', 'BX2024001,BX2024002', '{"id":5}', null, ' '])
    expect(readApprovals(broken)).toEqual([])
})

it('tells documents of different types with the same id apart', () => {
  expect(approvalKey({ id: 5, flowType: 'leaveApplication' })).not.toBe(
    approvalKey({ id: 5, flowType: 'travel' }),
  )
})
