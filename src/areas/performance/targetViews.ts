/*
 * Loads targets for approvers and shows them as a sheet. Each view reads the year and the person
 * from the variables of the task, fetches the record, and merges a name and a subject with the
 * sheet built from it. The two views share their sections and differ in what they ask for and how
 * they word it.
 */
import { isSame } from '@/common/options'
import { mustExist } from '@/common/request'
import { applicantOf } from '@/documents/approval/approvalView'
import type { ApprovalView } from '@/documents/shapes'
import { getDeptPbcTarget, getPerSonPbcTarget } from './api'
import TargetSheetView from './TargetSheet.vue'
import { departmentSheet, markedSheet, wordOf, type TargetSheet } from './targetSheet'

/** What they are called follows from whose they are. */
type Targets = { name: string; subject: string } & Partial<TargetSheet>

/**
 * Without `parts` the sheet is not drawn, and name and subject stand alone.
 */
const sections = [{ rows: [{ component: TargetSheetView, when: ({ parts }: Targets) => parts }] }]

/** A person's targets or, by their `pbcType`, a department's. */
export const targetReview: ApprovalView<Targets> = {
  title: ({ name }) => name,
  heading: 'subject',
  async load(task) {
    const { pbcType, pbcYear, employeeId } = task.variables as Record<string, string>
    // Type 3 is a person's; the other types take the department's record.
    if (!isSame(pbcType, 3)) {
      const sheet = mustExist(await getDeptPbcTarget({ pbcYear: pbcYear!, userId: employeeId }))
      const subject = `${sheet.deptName ?? ''}${pbcYear}年度经营管理目标`
      // Only type 2 adds a sheet. For other types, or a record without a department name, the
      // spread adds nothing and `parts` stays absent.
      return { name: '部门经营管理目标', subject, ...(isSame(pbcType, 2) && departmentSheet(sheet)) }
    }
    const owner = applicantOf(task).name ?? ''
    const sheet = mustExist(await getPerSonPbcTarget({ pbcYear: pbcYear!, userIdParam: employeeId }))
    const subject = `${owner}${pbcYear}年度绩效目标`
    return { name: `${wordOf(sheet)}PBC绩效目标`, subject, ...markedSheet(sheet, owner) }
  },
  sections,
}

/** What is to change in the targets. */
export const targetAdjustment: ApprovalView<Targets> = {
  title: ({ name }) => name,
  heading: 'subject',
  async load(task) {
    // The person is named by `userId` here, where `targetReview` reads `employeeId`.
    const { pbcYear, userId } = task.variables as Record<string, string>
    const sheet = mustExist(
      await getPerSonPbcTarget({ pbcYear: pbcYear!, userIdParam: userId, targetAdjust: 2 }),
    )
    const owner = applicantOf(task).name ?? ''
    const subject = `${owner}${pbcYear}年度绩效目标调整`
    return { name: `${wordOf(sheet)}PBC绩效目标调整`, subject, ...markedSheet(sheet, owner) }
  },
  sections,
}
