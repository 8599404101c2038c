import { expect, test } from 'vitest'
import { handleTree } from './trees'

test('children stand under their parent in list order, numbers and texts are the same id', () => {
  const list = [
    { id: 3, parentId: '1' },
    { id: 1, parentId: 0 },
    { id: 2, parentId: 1 },
    { id: 4, parentId: 3 },
    { id: 5, parentId: 99 },
    { id: 6, parentId: null },
  ]
  expect(handleTree(list)).toEqual([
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

test('entries that are only each other’s parents are left out', () => {
  expect(handleTree([{ id: 1, parentId: 2 }, { id: 2, parentId: 1 }, { id: 3 }])).toEqual([{ id: 3 }])
})
