/*
 * Checks how a flat list becomes trees, including entries whose parent is missing.
 */
import { expect, test } from 'vitest'
import { treesOf } from './trees'

test('children come under their parent in list order, and an id may be a number or a text', () => {
  const list = [
    { id: 3, parentId: '1' },
    { id: 1, parentId: 0 },
    { id: 2, parentId: 1 },
    { id: 4, parentId: 3 },
    { id: 5, parentId: 99 },
    { id: 6, parentId: null },
  ]
  // Parent 99 isn't in the list, so entry 5 becomes a root. Leaves carry an undefined `children`,
  // which toEqual ignores.
  expect(treesOf(list)).toEqual([
    {
      id: 1,
      parentId: 0,
      children: [
        { id: 3, parentId: '1', children: [{ id: 4, parentId: 3 }] },
        { id: 2, parentId: 1 },
      ],
    },
    { id: 5, parentId: 99 },
    { id: 6, parentId: null },
  ])
})

// Each has its parent in the list, so neither is a root and no root leads to them.
test('two entries that are each other’s parents are left out', () => {
  expect(treesOf([{ id: 1, parentId: 2 }, { id: 2, parentId: 1 }, { id: 3 }])).toEqual([{ id: 3 }])
})
