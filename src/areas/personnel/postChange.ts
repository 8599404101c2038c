/*
 * Lays out the approval view for a change of post, with the old and the new position side by side
 * in structure. `post` builds both sections from one pattern by putting `source` or `change`
 * before the field names, and `pay` formats the salaries. The kind of change is a code looked up
 * in `types`.
 */
import { get, path } from '@/api/requests'
import { filesOfDocument } from '@/common/files'
import { isSame } from '@/common/options'
import { isNone } from '@/components/fields/fields'
import type { ApprovalView, Id, Section } from '@/documents/shapes'

/**
 * The prefix of the field names: with 'Salary' it makes `sourceSalary` and `changeSalary`. The
 * types below are built from it, so a misspelt field in `post` fails to compile.
 */
type Side = 'source' | 'change'
/** Someone's old post and the new one. */
type PostChange = Partial<
  Record<`${Side}${'DeptName' | 'PostName' | 'Conditions' | 'Handover'}`, string> &
    Record<`${Side}Salary`, Id>
> & {
  employeeName: string
  actualDate: string
  postType: Id
  typeDesc?: string
  postRemark?: string
  fileKey?: string
}

/**
 * The code is the position: 4 gives 调薪. Position 0 is blank, so a blank code, which `Number` turns
 * into 0, ends as undefined and shows '-'.
 */
const types = ['', '升职', '降职', '调职', '调薪', '免职', '外派', '其他']
/**
 * 7 is the place of 其他 in `types`, and the two must move together. The row with the explanation
 * depends on it and also needs a text in `typeDesc`.
 */
const isOther = ({ postType }: PostChange) => isSame(postType, 7)

/** Grouped by thousands; what is no number says nothing. */
const pay = (salary: unknown) =>
  isNone(salary) || isNaN(Number(salary)) ? undefined : `${Number(salary).toLocaleString('zh-CN')} 元`

/**
 * A salary of 12500 reads 12,500 元; one that is no number gives undefined and shows '-'.
 */
const post = (title: string, side: Side): Section<PostChange> => ({
  title,
  none: '-',
  rows: [
    { label: '部门', value: `${side}DeptName` },
    { label: '职务', value: `${side}PostName` },
    { label: '薪酬', value: doc => pay(doc[`${side}Salary`]) },
    { label: '工作条件', value: `${side}Conditions` },
    { label: '工作交接', value: `${side}Handover` },
  ],
})

/**
 * The two departments sign as 部门负责人, while the other nodes sign under their own names, hence the
 * two lists of opinions.
 */
export const postChange: ApprovalView<PostChange> = {
  heading: 'employeeName',
  load: (_, id) => get(path`datamanager/postchange/${id}`),
  sections: [
    {
      none: '-',
      rows: [
        { label: '变动人员姓名', value: 'employeeName' },
        { label: '生效日期', value: 'actualDate' },
        { label: '变动种类', value: ({ postType }) => types[Number(postType)] || undefined },
        { label: '种类说明', value: 'typeDesc', when: doc => isOther(doc) && doc.typeDesc },
      ],
    },
    post('原任职情况', 'source'),
    post('现任职情况', 'change'),
    {
      rows: [
        { label: '变动原因说明', value: 'postRemark', kind: 'block', none: '-' },
        { label: '其他附件', value: filesOfDocument, kind: 'files' },
      ],
    },
    {
      opinions: [
        ...['原部门意见', '现部门意见'].map(node => ({
          nodes: [node],
          title: `${node}：`,
          signedAs: '部门负责人',
        })),
        ...['现部门副总', '综合管理部', '综合管理部分管领导', '人事', '发起人', '总经理'].map(node => ({
          nodes: [node],
          title: `${node}：`,
          signedAs: node,
        })),
      ],
    },
  ],
}
