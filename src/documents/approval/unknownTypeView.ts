import type { AnyDoc } from '@/components/fields/fields'
import { filesOfDocument } from '@/common/files'
import type { AnyView } from '../rows'
import type { ShownKind } from '../shapes'

/** What to show of an unknown document: each label with the field names under which documents have it. */
const known: [label: string, names: string[], kind?: ShownKind][] = [
  ['申请人', ['submitAuditUser', 'createBy']],
  ['公司主体', ['signName']],
  ['所在部门', ['deptName']],
  ['客户名称', ['customerName']],
  ['供应商', ['supplierName']],
  ['合同编号', ['contractNo']],
  ['合同名称', ['contractName']],
  ['标题', ['title', 'trainName']],
  ['开始时间', ['startDate', 'startTime'], 'time'],
  ['结束时间', ['endDate', 'endTime'], 'time'],
  ['天数', ['calculatedDays']],
  ['数量', ['quantity']],
  ['金额', ['money', 'totalAmount', 'applyMoney', 'amount', 'cost'], 'money'],
  ['事由', ['reason', 'purpose', 'applicationReason'], 'block'],
  ['内容', ['content'], 'html'],
  ['备注', ['remark', 'remarks'], 'html'],
]

/** The view of a document whose type the app doesn't know: it shows the task's variables. */
export const unknownTypeView: AnyView = {
  sections: [
    {
      rows: [
        ...known.map(([label, names, kind]) => ({
          label,
          kind,
          value: (doc: AnyDoc) => doc[names.find(name => doc[name]) ?? ''] as unknown,
        })),
        { label: '相关附件', kind: 'files', value: filesOfDocument },
      ],
    },
  ],
}
