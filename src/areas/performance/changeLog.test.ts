/*
 * Checks getPersonPbcChangeLog on one plan that mixes removed, changed, untouched and added rows,
 * with flags given as numbers, as strings or left out.
 */
import { expect, test } from 'vitest'
import { getPersonPbcChangeLog } from './changeLog'

test('a plan shows each row once, with what became of it', () => {
  const merged = getPersonPbcChangeLog([
    { id: 1, pbcFlag: 0, pbcTarget: '销售额', sortValue: 3 },
    { id: 2, pbcFlag: '0', pbcTarget: '回款', completeTime: '6月', sortValue: 2 },
    { id: 3, pbcTarget: '培训', sortValue: 10 },
    { id: 4, pid: 1, pbcFlag: 1, pbcTarget: '销售额', sortValue: 3 },
    { id: 5, pid: 2, pbcFlag: '2', pbcTarget: '回款率', completeTime: '9月', sortValue: 2 },
    { id: 6, pbcFlag: 3, pbcTarget: '新客户', sortValue: 1 },
  ])
  // The order follows sortValue as numbers: 1, 2, 3, 10. A removed row appears under the removal's
  // id, 4, instead of 1.
  expect(
    merged.map(row => [row.id, row.operateFlag, row.pbcTargetBeforeChange, row.pbcTarget, row.completeTime]),
  ).toEqual([
    [6, 0, '新客户', '新客户', undefined],
    [2, 2, '回款', '回款率', '9月'],
    [4, 1, '销售额', '销售额', undefined],
    [3, undefined, '培训', '培训', undefined],
  ])
})
