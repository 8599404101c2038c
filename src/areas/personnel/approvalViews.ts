/*
 * Lays out two kinds of application for approvers, training and confidentiality agreements, as
 * data rather than code. Each layout has a first section of short labelled facts, with "-" as its
 * text for what is empty, and a second one for long texts and files. A value is the name of a
 * field or a function of the document. `approvals.ts` loads these layouts on demand and pairs them
 * with the documents.
 */
import type { Section } from '@/documents/shapes'
import type { ConfidentialAgreement } from './confidentialAgreement'
import type { Training } from './training'

// What approvers read of the documents that staff file in this area and nobody writes opinions into.

export const trainingSections: Section<Training>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'submitAuditUser' },
      { label: '所在部门', value: 'deptName' },
      { label: '所属主体', value: 'signName' },
      { label: '申请时间', value: 'applyTime' },
      { label: '申请编号', value: 'applicationCode' },
      { label: '事由', value: 'reason' },
      { label: '培训名称', value: 'trainName' },
      { label: '培训机构/讲师', value: 'trainerOrAgency' },
      { label: '培训地点', value: 'location' },
      {
        label: '起止时间',
        // With only one of the two times, that one stands alone without a dash; with neither, the
        // value is an empty text.
        value: ({ startTime, endTime }) => [startTime, endTime].filter(Boolean).join(' - '),
      },
      { label: '培训费用', value: 'cost', kind: 'money', unit: '¥', none: '¥0.00', tone: () => 'info' },
      { label: '培训对象', value: 'targetAudience' },
      { label: '培训人数', value: 'participantCount', unit: '人', none: '0人' },
      { label: '申请原因', value: 'applicationReason' },
    ],
  },
  {
    rows: [
      { label: '培训内容', value: 'content', kind: 'block' },
      { label: '培训预期目标', value: 'expectedGoal', kind: 'block' },
      { label: '相关附件', value: 'fileKey', kind: 'files' },
    ],
  },
]

/**
 * The applicant's fields are named differently from those of a training, `employeeName` and
 * `departmentName`, and `approvals.ts` fills them under these names. The last fact of the first
 * section shows `companyName` when `signName` is empty.
 */
export const confidentialAgreementSections: Section<ConfidentialAgreement>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'employeeName' },
      { label: '所在部门', value: 'departmentName' },
      { label: '申请时间', value: 'applyTime' },
      { label: '申请编号', value: 'applicationCode' },
      { label: '申请事由', value: 'reason' },
      { label: '签约单位', value: 'contractParty' },
      { label: '合同期限', value: 'contractPeriod' },
      { label: '所属主体', value: ({ signName, companyName }) => signName || companyName },
    ],
  },
  {
    rows: [
      { label: '合同名称及内容', value: 'contractTitle', kind: 'block' },
      { label: '申请备注', value: 'remarks', kind: 'block' },
      { label: '协议文件', value: 'fileKey', kind: 'files' },
    ],
  },
]
