/*
 * Lays out the approval view for the end of a labour contract: the person, the reason and the
 * leaving date, then attachments and opinion cards. `load` fetches the record and sorts its
 * failures, and `taskIsEnough` goes with the case in which there is no record.
 */
import { path } from '@/api/requests'
import type { FlowRecord } from '@/api/workflow'
import { filesOfDocument } from '@/common/files'
import { noDocument, quietClient, type Data, type Failure } from '@/common/request'
import { eitherOf } from '@/documents/approval/remarks'
import type { ApprovalView } from '@/documents/shapes'

/** The end of somebody's labour contract. */
interface ContractTermination {
  employeeName: string
  deptName: string
  postName: string
  reason: string
  leafDate: string
  opinion?: string
}

/** Not every server has these records at this place: without one, what the task carries has to do. */
async function load(_: FlowRecord, id: string): Promise<ContractTermination> {
  const place = path`datamanager/contractstop/${id}`
  // A failure with code '000' becomes `noDocument()`, and any other is thrown on unchanged, so a
  // real fault isn't mistaken for an absent record.
  const { data } = await quietClient.get<Data<ContractTermination>>(place).catch((failure: Failure) => {
    throw failure.code === '000' ? noDocument() : failure
  })
  return data
}

/**
 * The department head picks one of two words, while the four later nodes share a free text of up
 * to 500 characters. `as const` keeps 'area' a literal type; as a plain string it wouldn't fit the
 * field's `kind`.
 */
export const contractTermination: ApprovalView<ContractTermination> = {
  heading: 'employeeName',
  load,
  taskIsEnough: true,
  sections: [
    {
      none: '-',
      rows: [
        { label: '员工姓名', value: 'employeeName' },
        { label: '所在部门', value: 'deptName' },
        { label: '岗位', value: 'postName' },
        { label: '解除/终止原因', value: 'reason' },
        { label: '拟离岗时间', value: 'leafDate' },
      ],
    },
    { rows: [{ label: '其他附件', value: filesOfDocument, kind: 'files' }] },
    {
      opinions: [
        { nodes: ['部门部长'], title: '部门部长意见：', fields: eitherOf('同意', '不同意') },
        ...['业务部门分管领导意见', '综合管理部意见', '综合管理部分管领导意见', '公司领导意见'].map(node => ({
          nodes: [node],
          title: `${node}：`,
          fields: [{ key: 'opinion', kind: 'area', max: 500, placeholder: '请输入意见...' } as const],
        })),
      ],
    },
  ],
}
