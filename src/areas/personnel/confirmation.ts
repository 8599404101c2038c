/*
 * Lays out the approval view for the end of somebody's probation: the person's data, the
 * attachments, and a card for each node that gives an opinion. Two cards gather several inputs and
 * file them as one sentence, through `attendance` and `terms`; the others choose between two
 * words. `count`, `words` and `decides` build the repeated fields and cards, and `outcomes`
 * supplies the same pair of words to all places that decide on employment.
 */
import { get, path } from '@/api/requests'
import { filesOfDocument } from '@/common/files'
import { eitherOf, inSentence } from '@/documents/approval/remarks'
import type { ApprovalView, Field, Opinion } from '@/documents/shapes'

interface Confirmation {
  nickName: string
  deptName: string
  postName: string
  joinDate: string
  confirmDate: string
  // What approvers write
  opinion?: string
  /**
   * The counts are text, though their inputs are of kind `number`: they are parts of a sentence.
   */
  late?: string
  early?: string
  sick?: string
  personal?: string
  salary?: string
  contract?: string
  insurance?: string
  other?: string
  decision?: string
}

/**
 * Typed as a pair so that it can be spread into `eitherOf`. The radio of the `terms` card and the
 * `ends` of its sentence share it too, so the choice offered and the words filed can't drift
 * apart.
 */
const outcomes: [string, string] = ['拟正式聘用', '拟予辞退']
/**
 * The names in braces must be the keys of the four `count` fields on the attendance card.
 */
export const attendance = inSentence<Confirmation>(
  '出勤情况：迟到{late}次，早退{early}次，病假{sick}次，事假{personal}次',
  { empty: '0' },
)
export const terms = inSentence<Confirmation>(
  '1、薪酬：{salary}元；2、劳动合同及保密协议：{contract}；3、五险一金：{insurance}；4、其他：{other}；',
  { ends: { key: 'decision', options: outcomes } },
)
/**
 * The narrow key type admits just the four counts that the `attendance` sentence has places for.
 */
const count = (key: 'late' | 'early' | 'sick' | 'personal', label: string): Field<Confirmation> => ({
  key,
  label,
  kind: 'number',
  unit: '次',
  placeholder: '0',
})
const words = (key: 'contract' | 'insurance' | 'other', label: string): Field<Confirmation> => ({
  key,
  label,
  kind: 'area',
  placeholder: '请输入',
})
/**
 * Both names lead to the same card. `decides('公司领导意见', '公司领导')` is titled 公司领导意见：, while the
 * department head passes a third argument because the heading there differs from the node's name.
 */
const decides = (filedAs: string, node: string, title = filedAs): Opinion<Confirmation> => ({
  nodes: [filedAs, node],
  title: `${title}：`,
  fields: eitherOf(...outcomes),
})

export const confirmation: ApprovalView<Confirmation> = {
  heading: 'nickName',
  load: (_, id) => get(path`datamanager/confirmation/${id}`),
  sections: [
    {
      none: '-',
      rows: [
        { label: '姓名', value: 'nickName' },
        { label: '部门', value: 'deptName' },
        { label: '岗位', value: 'postName' },
        { label: '入职日期', value: 'joinDate' },
        { label: '转正日期', value: 'confirmDate' },
      ],
    },
    { rows: [{ label: '其他附件', value: filesOfDocument, kind: 'files' }] },
    {
      opinions: [
        {
          nodes: ['人力资源'],
          title: '出勤情况：',
          ...attendance,
          readWhole: true,
          fields: [
            count('late', '迟到'),
            count('early', '早退'),
            count('sick', '病假'),
            count('personal', '事假'),
          ],
        },
        { nodes: ['督导员评语', '督导员'], title: '督导员评语：', fields: eitherOf('建议聘用', '建议辞退') },
        decides('部门部长', '部门部长', '部门领导评语'),
        {
          nodes: ['综合管理部意见', '综合管理部'],
          title: '综合管理部意见：',
          ...terms,
          fields: [
            { key: 'salary', label: '1、薪酬：', kind: 'text', unit: '元', placeholder: '请输入' },
            words('contract', '2、劳动合同及保密协议：'),
            words('insurance', '3、五险一金：'),
            words('other', '4、其他：'),
            { key: 'decision', kind: 'radio', options: outcomes },
          ],
        },
        decides('业务部门分管领导意见', '业务部门分管领导'),
        decides('综合管理部分管领导意见', '综合管理部分管领导'),
        decides('公司领导意见', '公司领导'),
      ],
    },
  ],
}
