/*
 * Lays out the approval view for a text that the company issues: who filed it, what it says, its
 * attachments and four signed, dated opinions. `load` flattens the reply first, so that the rows
 * can name their fields directly.
 */
import { get, path } from '@/api/requests'
import { filesOfDocument } from '@/common/files'
import type { ApprovalView } from '@/documents/shapes'

/** A text that the company issues. */
interface DocumentIssuance {
  submitAuditUser?: string
  createBy?: string
  createTime: string
  deptName: string
  signName: string
  reason: string
  content: string
}

export const documentIssuance: ApprovalView<DocumentIssuance> = {
  heading: 'reason',
  async load(_, id) {
    // The nested `article` and the fields around it become one object. The outer fields are spread
    // last and win: `createBy` in both places ends as the outer one. Without an `article` the
    // spread adds nothing. The cast checks nothing, so a field absent from both stays undefined.
    const { article, ...reply } = await get<{ article?: object }>(path`datamanager/article/${id}`)
    return { ...article, ...reply } as DocumentIssuance
  },
  sections: [
    {
      none: '-',
      rows: [
        { label: '提交人', value: doc => doc.submitAuditUser || doc.createBy },
        { label: '提交时间', value: 'createTime', kind: 'date' },
        { label: '部门', value: 'deptName' },
        { label: '所属主体', value: 'signName' },
        { label: '发文事由', value: 'reason' },
        { label: '发文内容', value: 'content', kind: 'block' },
      ],
    },
    { rows: [{ label: '其他附件', value: filesOfDocument, kind: 'files' }] },
    {
      opinions: ['综合部分管领导', '总经理', '行政管理', '法务主管'].map(node => ({
        nodes: [node],
        title: `${node}：`,
        signedAs: node,
        dated: true,
        defaultText: '同意',
      })),
    },
  ],
}
