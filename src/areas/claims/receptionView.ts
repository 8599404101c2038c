import { filesOfDocument } from '@/common/files'
import type { Section } from '@/documents/shapes'
import { companyOf, type ReceptionApplication } from './reception'

/** What approvers read of a reception. */
export const receptionSections: Section<ReceptionApplication>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'employeeName' },
      { label: '公司主体', value: companyOf },
      { label: '招待事由', value: 'reason' },
      { label: '招待对象', value: 'receptionCompany' },
      { label: '招待人数', value: ({ receptionNum }) => receptionNum || '-', unit: '人' },
      { label: '陪同人数', value: ({ accompanyNum }) => accompanyNum || '-', unit: '人' },
      { label: '预计费用', value: 'estimatedMoney', kind: 'money', none: '0.00', tone: () => 'info' },
      { label: '计划费用', value: 'plannedMoney', kind: 'money', none: '0.00' },
      { label: '招待日期', value: 'receptionDate', kind: 'date', none: '' },
      { label: '招待地点', value: 'location' },
    ],
  },
  {
    rows: [
      { label: '申请备注', value: 'applyNote', kind: 'block' },
      { label: '其他附件', value: filesOfDocument, kind: 'files' },
    ],
  },
]
