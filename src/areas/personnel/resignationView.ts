/*
 * Builds what the approvers of a resignation see and write: the request as rows to read, then the
 * opinions, each tied to a node of the approval. `says` makes an opinion of one text, while
 * `handsOver` makes one that also has a last working day and a successor, stored together as JSON.
 */
import { inJson } from '@/documents/approval/remarks'
import type { Field, Opinion, Section } from '@/documents/shapes'
import { files, type Resignation } from './resignation'

const words = (label: string, placeholder = label) =>
  ({ key: 'opinion', label, kind: 'area', max: 500, placeholder: `请输入${placeholder}...` }) as const
/**
 * The node and the title may differ: '综合管理部' with '综合管理部领导' keeps the first as the node, and the
 * placeholder becomes 请输入综合管理部领导审批意见....
 */
const says = (node: string, title = node, label = '审批意见'): Opinion<Resignation> => ({
  nodes: [node],
  title,
  fields: [words(label, title + label)],
  dated: true,
})
/**
 * On the left are the names in the stored JSON, on the right the ones that the fields below write
 * to. Remarks stored earlier carry the left names, so renaming one cuts them off.
 */
const handover = inJson<Resignation>({
  lastWorkingDate: 'lastDay',
  handoverPerson: 'successor',
  opinion: 'opinion',
})
/** Three of the approvers also say when the work ends, and who goes on with it. */
const handsOver = (node: string, fields: Field<Resignation>[]): Opinion<Resignation> => ({
  nodes: [node],
  write: handover.write,
  // A plain text is the opinion alone.
  read: remark => handover.read(remark) ?? { opinion: remark },
  fields,
  dated: true,
})
const lastDay = (placeholder: string, label = '最后工作日') =>
  ({ key: 'lastDay', label, kind: 'date', placeholder }) as const
const successor = { key: 'successor', label: '指定交接人', kind: 'text' } as const

export const resignationSections: Section<Resignation>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'nickName' },
      { label: '所在部门', value: 'deptName' },
      { label: '申请编号', value: 'applicationNo' },
      { label: '申请时间', value: 'createTime', kind: 'time' },
      { label: '拟离职日期', value: 'proposedDate' },
      { label: '事由', value: 'subject' },
    ],
  },
  {
    rows: [
      { label: '辞职原因', value: 'reason', kind: 'block' },
      { label: '申请备注', value: 'remark', kind: 'block' },
    ],
  },
  files,
  {
    opinions: [
      handsOver('部门', [lastDay('请选择最后工作日期'), successor, words('部门审批意见')]),
      handsOver('部门意见', [lastDay('请选择最后工作日'), successor, words('部门意见')]),
      says('业务部门分管领导'),
      says('综合管理部', '综合管理部领导'),
      says('综合部分管领导'),
      {
        ...handsOver('副总', [
          lastDay('必选', '最后工作日为'),
          words('副总意见'),
          { ...successor, placeholder: '必填' },
        ]),
        title: '副总意见',
      },
      says('公司领导', '公司领导', '最终审批意见'),
    ],
  },
]
