import { isSame } from '@/common/options'
/** A row of a performance plan, or a change to one. */
export interface PbcTargetRow {
  id?: number | string
  /** The row that a change is about. */
  pid?: number | string | null
  /** 0 or none: a row of the plan; 1: removes a row; 2: new values for a row; 3: a new row. */
  pbcFlag?: number | string | null
  pbcTarget?: string
  targetDescribe?: string
  assistantDept?: string
  completeTime?: string
  sortValue?: number | string
  /** How far it was reached, at first in words and then as a step from 1 to 5. */
  completeStatus?: string
  selfEvaluate?: number | string
}

export type ChangedRow<Row> = Row & {
  pbcTargetBeforeChange?: string
  targetDescribeBeforeChange?: string
  assistantDeptBeforeChange?: string
  completeTimeBeforeChange?: string
  /** 0 added, 1 removed, 2 changed, none: as it was. */
  operateFlag?: 0 | 1 | 2
}

/** The plan with its changes: each row once, with its old and new values, in the plan's order. */
export function getPersonPbcChangeLog<Row extends PbcTargetRow>(rows: Row[]): ChangedRow<Row>[] {
  const flagged = (flag: number) => rows.filter(row => Number(row.pbcFlag ?? 0) === flag)
  const [plan, removed, changes, added] = [flagged(0), flagged(1), flagged(2), flagged(3)]
  const kept = plan.filter(row => !removed.some(removal => isSame(removal.pid, row.id)))

  const show = (row: Row, operateFlag?: 0 | 1): ChangedRow<Row> => {
    const change = changes.find(({ pid }) => isSame(pid, row.id))
    return {
      ...row,
      pbcTargetBeforeChange: row.pbcTarget,
      targetDescribeBeforeChange: row.targetDescribe,
      assistantDeptBeforeChange: row.assistantDept,
      completeTimeBeforeChange: row.completeTime,
      operateFlag,
      ...(change && {
        pbcTarget: change.pbcTarget,
        targetDescribe: change.targetDescribe,
        assistantDept: change.assistantDept,
        completeTime: change.completeTime,
        pbcFlag: change.pbcFlag,
        operateFlag: 2,
      }),
    }
  }

  return [
    ...kept.map(row => show(row)),
    ...added.map(row => show(row, 0)),
    ...removed.map(row => show(row, 1)),
  ].sort((one, other) => Number(one.sortValue ?? 0) - Number(other.sortValue ?? 0))
}
