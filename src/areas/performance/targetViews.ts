import type { FlowRecord } from '@/api/workflow'
import { isSame } from '@/common/options'
import { existing } from '@/common/request'
import type { ApprovalView } from '@/documents/shapes'
import { getDeptPbcTarget, getPerSonPbcTarget } from './api'
import TargetSheetView from './TargetSheet.vue'
import { departmentSheet, markedSheet, wordOf, type TargetSheet } from './targetSheet'

/** What it is called follows from whose it is. */
type Targets = { name: string } & Partial<TargetSheet>

const sections = [{ rows: [{ component: TargetSheetView, when: ({ parts }: Targets) => parts }] }]
const applicant = ({ variables, submitUser }: FlowRecord) =>
  String(variables.submitAuditUser ?? submitUser ?? '')

/** A person's targets or, by their `pbcType`, a department's. */
export const targetReview: ApprovalView<Targets> = {
  title: ({ name }) => name,
  async load(task) {
    const { pbcType, pbcYear, employeeId } = task.variables as Record<string, string>
    if (!isSame(pbcType, 3)) {
      const sheet = existing(await getDeptPbcTarget({ pbcYear: pbcYear!, userId: employeeId }))
      return { name: '部门经营管理目标', ...(isSame(pbcType, 2) && departmentSheet(sheet)) }
    }
    const sheet = existing(await getPerSonPbcTarget({ pbcYear: pbcYear!, userIdParam: employeeId }))
    return { name: `${wordOf(sheet)}PBC绩效目标`, ...markedSheet(sheet, applicant(task)) }
  },
  sections,
}

/** What is to change in the targets. */
export const targetAdjustment: ApprovalView<Targets> = {
  title: ({ name }) => name,
  async load(task) {
    const { pbcYear, userId } = task.variables as Record<string, string>
    const sheet = existing(
      await getPerSonPbcTarget({ pbcYear: pbcYear!, userIdParam: userId, targetAdjust: 2 }),
    )
    return { name: `${wordOf(sheet)}PBC绩效目标调整`, ...markedSheet(sheet, applicant(task)) }
  },
  sections,
}
