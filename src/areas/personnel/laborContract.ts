/*
 * Lays out the approval view for the renewal of a labour contract: the person, the attachments, a
 * hint from personnel and six signed opinions. `load` hands the reply on unchanged, so the
 * interface has to use the server's spelling, `contratDate` included.
 */
import { get, path } from '@/api/requests'
import { filesOfDocument } from '@/common/files'
import type { ApprovalView } from '@/documents/shapes'

/** The renewal of somebody's labour contract. */
interface LaborContract {
  nickName?: string
  userName?: string
  deptName: string
  joinDate: string
  contratDate: string
  postName: string
  description?: string
  opinion?: string
}

/**
 * The last `map` dates the cards and titles them by their first node, so `nodes: ['本人确认意见']` gives
 * 本人确认意见：. It sets `title` after the spread, hence a title written in an entry would be lost; a
 * second node name must follow the first.
 */
export const laborContract: ApprovalView<LaborContract> = {
  // `||` also passes over a blank `nickName`. The first row picks the name in the same way, and
  // the two should stay alike.
  heading: doc => doc.nickName || doc.userName,
  load: (_, id) => get(path`datamanager/employeecontract/${id}`),
  sections: [
    {
      none: '-',
      rows: [
        { label: '姓名', value: doc => doc.nickName || doc.userName },
        { label: '部门', value: 'deptName' },
        { label: '入职时间', value: 'joinDate', kind: 'date' },
        { label: '上次合同期间', value: 'contratDate', kind: 'date' },
        { label: '岗位', value: 'postName' },
      ],
    },
    { rows: [{ label: '其他附件', value: filesOfDocument, kind: 'files' }] },
    { rows: [{ label: '人力资源提示：', value: 'description', kind: 'block' }] },
    {
      opinions: [
        {
          nodes: ['用人部门意见'],
          subtitle:
            '请对该员工进行简要评价，包括合同期的工作态度、工作业绩、工作能力等，并注明是否同意续签，续签的年限。',
          signedAs: '部门负责人',
        },
        { nodes: ['业务部门分管领导意见'], signedAs: '业务部门分管领导' },
        { nodes: ['综合管理部意见'], signedAs: '综合管理部部长' },
        { nodes: ['综合管理部分管领导意见'], signedAs: '综合管理部分管领导' },
        { nodes: ['公司领导意见'], signedAs: '公司领导' },
        { nodes: ['本人确认意见'], signedAs: '本人' },
      ].map(opinion => ({ ...opinion, title: `${opinion.nodes[0]}：`, dated: true })),
    },
  ],
}
