import { addressOf } from '../../files'
import { flowOf } from '../../flows'
import type { Call, Fields } from '../../http'
import { opinionsOf, type Opinion } from '../../opinions'
import { users, type User } from '../../people'
import { table, type Row } from '../../store'
import { identityOf, type Identity } from './organisation'

/** A target, or something that a person wants to learn. A row can also be a change to another row. */
export interface TargetRow {
  id: number
  /** The id of the row that this one changes. */
  pid?: number
  /** 0: the first version. 1: removes a row. 2: has new values for a row. 3: adds a row. */
  pbcFlag: 0 | 1 | 2 | 3
  pbcTarget: string
  targetDescribe: string
  assistantDept: string
  completeTime: string
  sortValue: number
  completeStatus?: string
  selfEvaluate?: number
}

/** A person's targets for a year, with all changes. A change is valid once its approval is finished. */
interface Sheet extends Row {
  userId: number
  pbcYear: number
  targets: TargetRow[]
  capacities: TargetRow[]
  /** The person who signs first, if the owner has chosen one. */
  selfReviewer?: string
}
export const sheets = table<Sheet>('pbcSheets')
export const sheetOf = (user: User | undefined, year: unknown) =>
  sheets.find(({ userId, pbcYear }) => userId === user?.id && String(pbcYear) === String(year))

interface DeptSheet extends Row {
  deptName: string
  pbcYear: number
  targets: { pbcTarget: string; targetDescribe: string }[]
}
export const deptSheets = table<DeptSheet>('pbcDeptSheets')
export const deptSheetOf = (deptName: unknown, year: unknown) =>
  deptSheets.find(sheet => sheet.deptName === deptName && String(sheet.pbcYear) === String(year))

// --- Rows and their changes

export const isAdjusted = ({ id }: Sheet) => flowOf('pbctargetAdjust', id)?.state === 'approved'

/** The valid rows: the first version, or the one with all changes after their approval. */
function validRows(rows: TargetRow[], hasChanges: boolean): TargetRow[] {
  const firstRows = rows.filter(({ pbcFlag }) => !pbcFlag)
  if (!hasChanges) return firstRows
  const changeOf = (row: TargetRow, flag: number) =>
    rows.find(({ pid, pbcFlag }) => pid === row.id && pbcFlag === flag)
  return [
    ...firstRows
      .filter(row => !changeOf(row, 1))
      .map(row => ({ ...row, ...changeOf(row, 2), id: row.id, pid: undefined, pbcFlag: 0 as const })),
    ...rows.filter(({ pbcFlag }) => pbcFlag === 3),
  ]
}
/** The rows with or without their changes. Approvers also see changes that aren't valid yet. */
export const withChanges = (rows: TargetRow[], showsChanges: boolean) =>
  showsChanges ? rows : rows.filter(({ pbcFlag }) => !pbcFlag)

// --- Signatures: the reply has a field for each

/** The part of the field's name, for each kind of person and each node of the approval. */
const signatureFields: Record<Identity, Record<string, string>> = {
  1: { 部门负责人: 'Team', 总经理: 'Dept' },
  2: { 团队负责人: 'Team', 部门负责人: 'Dept' },
  3: { 部门负责人: 'Team', 总经理: 'Team' },
}
const image = (call: Call, { fileKey, plateFlag }: Opinion) =>
  fileKey ? { url: addressOf(call, fileKey), plateFlag } : undefined

function signaturesOn(call: Call, flowType: string, id: number, fieldOf: (opinion: Opinion) => string) {
  const fields: Fields = {}
  for (const opinion of opinionsOf(flowType, id).flowDetails) {
    const field = fieldOf(opinion)
    if (!field) continue
    fields[`${field}Sign`] = image(call, opinion)
    fields[`${field}SignTime`] = opinion.createTime
  }
  return fields
}

function signatures(call: Call, sheet: Sheet, owner: User, flowType: string, prefix: string) {
  return signaturesOn(call, flowType, sheet.id, ({ signName, auditPointName }) => {
    const field = signName === owner.nickName ? 'Person' : signatureFields[identityOf(owner)][auditPointName]
    return field ? prefix + field : ''
  })
}

// --- Replies

export function viewOf(call: Call, sheet: Sheet | undefined, showsChanges = false): Fields | undefined {
  const owner = users.get(sheet?.userId)
  if (!sheet || !owner) return
  const { id, pbcYear, targets, capacities } = sheet
  const hasChanges = isAdjusted(sheet)
  return {
    id,
    pbcYear,
    identity: identityOf(owner),
    personTargetPbc: validRows(targets, hasChanges),
    personCapacityPbc: validRows(capacities, hasChanges),
    personTargetPbcAll: withChanges(targets, hasChanges || showsChanges),
    personCapacityPbcAll: withChanges(capacities, hasChanges || showsChanges),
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
