/*
 * Checks the sheets as text, so that one string per numbered unit shows labels, lines and marks
 * together. Change marks are tested by sending raw rows through the change log and then
 * `markedUnits`, the same path that `markedSheet` takes. The remaining tests cover units without
 * marks, the labels of signatures, looked-up records and department sheets.
 */
import { expect, test } from 'vitest'
import { getPersonPbcChangeLog, type PbcTargetRow } from './changeLog'
import { departmentSheet, markedSheet, markedUnits, plainUnits, queriedSheet, type Unit } from './targetSheet'

/** "01 绩效目标: 销售额 | 衡量标注: …", a former value before its new one. */
const text = (units: Unit[]) =>
  units.map(({ number, rows }) => {
    const told = rows.map(row => {
      // A tone is written in brackets after its line, and absent parts are left out, so a line
      // without marks reads as its bare text.
      const lines = row.lines.map(line => [line.before, line.text, line.tone && `(${line.tone})`])
      return `${row.label}: ${lines.map(parts => parts.filter(Boolean).join(' ')).join(', ')}`
    })
    return `${number} ${told.join(' | ')}`
  })

const marked = (rows: PbcTargetRow[], kind: 'targets' | 'plans' = 'targets') =>
  text(markedUnits(getPersonPbcChangeLog(rows), kind))

test('a plan shows each row once, in its order, with what became of it', () => {
  // Row 4 removes row 1 and row 5 adjusts row 2, each pointing at its original by `pid`; row 6
  // adjusts row 2 again and does not show. The order is numeric, 1, 2, 3, 10, so 10 comes last
  // rather than after 1.
  const rows = [
    { id: 1, pbcFlag: 0, pbcTarget: '销售额', sortValue: 3 },
    { id: 2, pbcFlag: '0', pbcTarget: '回款', targetDescribe: '', completeTime: '6月', sortValue: 2 },
    { id: 3, pbcTarget: '培训', sortValue: 10 },
    { id: 4, pid: 1, pbcFlag: 1, pbcTarget: '销售额', sortValue: 3 },
    {
      id: 5,
      pid: 2,
      pbcFlag: '2',
      pbcTarget: '回款',
      targetDescribe: '九成',
      completeTime: '9月',
      sortValue: 2,
    },
    { id: 6, pid: 2, pbcFlag: 2, pbcTarget: '第二次调整' },
    { id: 7, pbcFlag: 3, pbcTarget: '新客户', sortValue: 1 },
  ]
  expect(marked(rows)).toEqual([
    '01 绩效目标: 新增：新客户 (changed)',
    // What was empty before has nothing to be compared with.
    '02 绩效目标: 回款 | 衡量标注: 九成 (changed) | 完成时间: 原：6月 调整为：9月 (changed)',
    '03 绩效目标: 删除：销售额 (removed)',
    '04 绩效目标: 培训',
  ])
})

test('several plans for one goal are listed below it, each with its time', () => {
  const plan = (assistantDept: string, completeTime: string, targetDescribe = '独立分析') => ({
    pbcTarget: '数据分析',
    targetDescribe,
    assistantDept,
    completeTime,
  })
  // Three plans share two goals, so they are folded: each plan is followed by its time. Without
  // the first row there are two plans for two goals, nothing is folded, and only the first time,
  // 6月, is shown.
  const rows = [plan('培训', '3月'), plan('写报告', '6月'), plan('讲课', '9月', '教会同事')]
  expect(marked(rows, 'plans')).toEqual([
    '01 需提升的能力: 数据分析 | 提升目标: 独立分析, 教会同事 | 提升计划: 培训, 3月, 写报告, 6月, 讲课, 9月',
  ])
  expect(marked(rows.slice(1), 'plans')).toEqual([
    '01 需提升的能力: 数据分析 | 提升目标: 独立分析, 教会同事 | 提升计划: 写报告, 讲课 | 完成时间: 6月',
  ])
})

test('without marks, rows of one target name each department once', () => {
  // B部 occurs in both rows of 销量 but is listed once, and the blank name between two separators is
  // dropped. Measures are not merged, so 三万吨 stands twice.
  const rows = [
    { pbcTarget: '销量', targetDescribe: '三万吨', assistantDept: 'A部、B部', completeTime: '6月' },
    { pbcTarget: '安全', targetDescribe: '零事故', assistantDept: '' },
    { pbcTarget: '销量', targetDescribe: '三万吨', assistantDept: 'B部、 、C部', completeTime: '9月' },
  ]
  expect(text(plainUnits(rows, 'targets'))).toEqual([
    '01 绩效目标: 销量 | 衡量标注: 三万吨, 三万吨 | 协助部门: A部, B部, C部 | 完成时间: 6月',
    '02 绩效目标: 安全 | 衡量标注: 零事故',
  ])
})

test('who signs depends on whose targets they are', () => {
  // All three times are set, so only the identity decides the labels. The text '3' works like a
  // number, and a missing identity gets the labels of 1.
  const times = { changePersonSignTime: '1日', changeTeamSignTime: '2日', changeDeptSignTime: '3日' }
  const labels = (identity?: number | string) =>
    markedSheet({ identity, ...times }, '林晓').signed?.signatures.map(({ label }) => label)
  expect([1, 2, '3', undefined].map(labels)).toEqual([
    ['个人承诺', '部门负责人', '分管领导'],
    ['个人承诺', '团队负责人', '部门负责人'],
    ['个人承诺', '部门负责人', '部门负责人'],
    ['个人承诺', '部门负责人', '分管领导'],
  ])
  // A commitment that was signed says nothing about its change.
  expect(
    markedSheet({ targetPersonSignTime: '1日', changeTeamSignTime: '2日' }, '林晓').signed,
  ).toBeUndefined()
})

test.each([
  [{ id: 1 }, '林晓个人PBC绩效承诺'],
  [{ id: 1, isPass: 1, identity: 1 }, '林晓个人PBC绩效目标'],
  [{ id: 1, isPass: 3 }, undefined],
  [{}, undefined],
])('a person who is looked up with %j', (record, title) => {
  // The second record carries identity 1 and is still titled 个人, because the kind of lookup
  // overrides the identity in the record.
  expect(queriedSheet({ nickName: '林晓', ...record }, 'person')?.parts[0]?.title).toBe(title)
})

test('a department answers line by line', () => {
  // The line break in the description must yield two lines under one label. Department numbers are
  // not padded: 1, not 01.
  const deptPbc = [{ pbcTarget: '降本', targetDescribe: '一季度完成\n费用下降' }]
  const sheet = departmentSheet({ deptName: '部件采购部', pbcYear: 2026, deptPbc })!
  expect(sheet.parts[0]!.title).toBe('件采购部业务2026年度经营管理目标')
  expect(text(sheet.parts[0]!.units)).toEqual(['1 目标: 降本 | 目标描述: 一季度完成, 费用下降'])
})
