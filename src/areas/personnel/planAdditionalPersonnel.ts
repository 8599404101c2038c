/*
 * Lays out the approval view for a request to hire beyond the plan: the post, the headcounts, the
 * demands on applicants, the files and four opinions. The record holds codes for company, post,
 * way of selection and gender, and the rows turn them into names through shared lookups or the two
 * short lists here. A value that yields undefined falls to the section's '-'.
 */
import { companies, nameFrom, posts } from '@/api/lookups'
import { get, path } from '@/api/requests'
import type { ApprovalView, Id } from '@/documents/shapes'

/** A department asks for more people than were planned. */
interface PlanAdditionalPersonnel {
  /**
   * The lookup's name comes first. `signName` steps in when the lookup gives null or undefined,
   * and `postName` does the same for `postId`.
   */
  signId: Id
  signName?: string
  postId: Id
  postName?: string
  workLocation: string
  /**
   * A zero is shown like a missing number, as '-', because the row uses `||`; the planned addition
   * does the same.
   */
  currentHeadcount: number
  plannedAddHeadcount: number
  selectionMethod: Id
  recruitReason: string
  jobContent: string
  genderRequirement: Id
  ageRequirement: string
  majorRequirement: string
  educationLevel: string
  arrivalDate: string
  otherRequirements: string
  workExperienceRequirement: string
  remark: string
  createTime: string
  fileKeys: string
}

/**
 * Codes are positions from zero in this list and the next, so inserting an entry in the middle
 * would rename existing records.
 */
const selections = ['公开招聘', '推荐或选拔', '内部调整']
const genders = ['男', '女', '男、女']
/**
 * The blank is caught first because `Number('')` is 0 and would pick the first name. Null and
 * undefined become NaN, which matches no position, and so does a code past the end. `named('2',
 * genders)` gives 男、女.
 */
const named = (code: Id, names: string[]) => (code === '' ? undefined : names[Number(code ?? NaN)])

/**
 * Each inner array of the opinions is the pair of node names for one card, not two cards. `as
 * const` keeps 'area' a literal type that fits `kind`.
 */
export const planAdditionalPersonnel: ApprovalView<PlanAdditionalPersonnel> = {
  load: (_, id) => get(path`datamanager/extraHeadcountApplication/${id}`),
  heading: 'recruitReason',
  sections: [
    {
      none: '-',
      rows: [
        { label: '所属主体', value: ({ signId, signName }) => nameFrom(companies, signId) ?? signName },
        { label: '职位名称', value: ({ postId, postName }) => nameFrom(posts, postId) ?? postName },
        { label: '工作地点', value: 'workLocation' },
        { label: '现有人数', value: doc => doc.currentHeadcount || undefined },
        { label: '拟增人数', value: doc => doc.plannedAddHeadcount || undefined },
        { label: '选聘方式', value: ({ selectionMethod }) => named(selectionMethod, selections) },
        { label: '招聘原因', value: 'recruitReason', kind: 'block' },
        { label: '工作内容', value: 'jobContent', kind: 'block' },
        { label: '性别要求', value: ({ genderRequirement }) => named(genderRequirement, genders) },
        { label: '年龄要求', value: 'ageRequirement' },
        { label: '专业要求', value: 'majorRequirement' },
        { label: '文化程度', value: 'educationLevel' },
        { label: '到岗日期', value: 'arrivalDate' },
        { label: '其它要求', value: 'otherRequirements' },
        { label: '工作经验要求', value: 'workExperienceRequirement', kind: 'block' },
        { label: '备注', value: 'remark', kind: 'block' },
        { label: '申请时间', value: 'createTime', kind: 'minute' },
      ],
    },
    { title: '其他附件', rows: [{ value: 'fileKeys', kind: 'files' }] },
    {
      emptyOpinions: true,
      opinions: [
        ['用人部门负责人意见', '用人部门'],
        ['综合管理部意见', '综合管理部'],
        ['分管领导意见', '分管领导'],
        ['公司领导意见', '公司领导'],
      ].map(nodes => ({
        nodes,
        fields: [{ key: 'opinion', kind: 'area', placeholder: '请输入意见' } as const],
      })),
    },
  ],
}
