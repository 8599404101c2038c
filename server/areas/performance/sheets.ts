import { addressOf } from '../../files'
import { flowOf } from '../../flows'
import type { Call, Fields } from '../../http'
import { opinionsOf, type Opinion } from '../../opinions'
import { users, type User } from '../../people'
import { table, type Row } from '../../store'
import { identityOf, type Identity } from './organisation'

/** A target, or a way in which a person wants to improve; or a change to one of them. */
export interface TargetRow {
  id: number
  /** The row that a change is about. */
  pid?: number
  /** 0: as committed; 1: removes a row; 2: new values for one; 3: a new row. */
  pbcFlag: 0 | 1 | 2 | 3
  pbcTarget: string
  targetDescribe: string
  assistantDept: string
  completeTime: string
  sortValue: number
  completeStatus?: string
  selfEvaluate?: number
}

/** What a person has committed to in a year, with every change. Its flows tell what holds. */
interface Sheet extends Row {
  userId: number
  pbcYear: number
  targets: TargetRow[]
  capacities: TargetRow[]
  /** Whom the person named to sign first. */
  selfReviewer?: string
}
export const sheets = table<Sheet>('pbcSheets')
export const sheetOf = (user: User | undefined, year: unknown) =>
  sheets.find(({ userId, pbcYear }) => userId === user?.id && String(pbcYear) === String(year))

interface DeptSheet extends Row {
  deptName: string
  pbcYear: number
  /** Each description has several lines. */
  targets: { pbcTarget: string; targetDescribe: string }[]
}
export const deptSheets = table<DeptSheet>('pbcDeptSheets')
export const deptSheetOf = (deptName: unknown, year: unknown) =>
  deptSheets.find(sheet => sheet.deptName === deptName && String(sheet.pbcYear) === String(year))

// --- Rows and their changes

export const isAdjusted = ({ id }: Sheet) => flowOf('pbctargetAdjust', id)?.state === 'approved'

/** What holds now. */
function current(rows: TargetRow[], adjusted: boolean): TargetRow[] {
  const committed = rows.filter(({ pbcFlag }) => !pbcFlag)
  if (!adjusted) return committed
  const changeOf = (row: TargetRow, flag: number) =>
    rows.find(({ pid, pbcFlag }) => pid === row.id && pbcFlag === flag)
  return [
    ...committed
      .filter(row => !changeOf(row, 1))
      .map(row => ({ ...row, ...changeOf(row, 2), id: row.id, pid: undefined, pbcFlag: 0 as const })),
    ...rows.filter(({ pbcFlag }) => pbcFlag === 3),
  ]
}
/** With the changes that were agreed; those that wait are shown to whoever decides on them. */
export const withChanges = (rows: TargetRow[], changed: boolean) =>
  changed ? rows : rows.filter(({ pbcFlag }) => !pbcFlag)

// --- Signatures: each node fills a slot of the sheet

const slots: Record<Identity, Record<string, string>> = {
  1: { 部门负责人: 'Team', 总经理: 'Dept' },
  2: { 团队负责人: 'Team', 部门负责人: 'Dept' },
  3: { 部门负责人: 'Team', 总经理: 'Team' },
}
const image = (call: Call, { fileKey, plateFlag }: Opinion) =>
  fileKey ? { url: addressOf(call, fileKey), plateFlag } : undefined

function signaturesOn(call: Call, flowType: string, id: number, slotOf: (detail: Opinion) => string) {
  const fields: Fields = {}
  for (const detail of opinionsOf(flowType, id).flowDetails) {
    const slot = slotOf(detail)
    if (!slot) continue
    fields[`${slot}Sign`] = image(call, detail)
    fields[`${slot}SignTime`] = detail.createTime
  }
  return fields
}

function signatures(call: Call, sheet: Sheet, owner: User, flowType: string, prefix: string) {
  const slotOf = ({ signName, auditPointName }: Opinion) =>
    signName === owner.nickName ? 'Person' : slots[identityOf(owner)][auditPointName]
  return signaturesOn(call, flowType, sheet.id, detail => {
    const slot = slotOf(detail)
    return slot ? prefix + slot : ''
  })
}

// --- What is answered

export function viewOf(call: Call, sheet: Sheet | undefined, adjusting = false): Fields | undefined {
  const owner = users.get(sheet?.userId)
  if (!sheet || !owner) return
  const { id, pbcYear, targets, capacities } = sheet
  const adjusted = isAdjusted(sheet)
  return {
    id,
    pbcYear,
    identity: identityOf(owner),
    personTargetPbc: current(targets, adjusted),
    personCapacityPbc: current(capacities, adjusted),
    personTargetPbcAll: withChanges(targets, adjusted || adjusting),
    personCapacityPbcAll: withChanges(capacities, adjusted || adjusting),
    ...signatures(call, sheet, owner, 'pbctargetReview', 'target'),
    ...signatures(call, sheet, owner, 'pbctargetAdjust', 'change'),
  }
}

export function deptViewOf(call: Call, sheet: DeptSheet | undefined): Fields | undefined {
  if (!sheet) return
  const { id, deptName, pbcYear, targets: deptPbc } = sheet
  const applicant = flowOf('pbctargetReview', id)?.applicant
  const signs = signaturesOn(call, 'pbctargetReview', id, ({ signName }) =>
    signName === applicant ? 'targetPerson' : 'leaderUpdate',
  )
  return { id, deptName, pbcYear, deptPbc, ...signs }
}
