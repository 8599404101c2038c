/*
 * Builds the sections in which the handover is cleared, from two sources: the fields of the record
 * and the opinions saved by approvers. `isUntold` keeps a record row visible until its node has
 * the task or a saved opinion, so the same text doesn't show twice. `assets` drives the three
 * asset sections through `clears`, and `settles` makes the cards of finance and payroll. `filedAs`
 * and `signs` decide what a card stores, as text with content or as a mere signature.
 */
import { inJson } from '@/documents/approval/remarks'
import { nodeOf, savedOpinions } from '@/documents/sections/opinions'
import type { Opinion, Section } from '@/documents/shapes'
import type { DepartureHandover } from './departure'

// Ten people clear the handover. Half of them only sign.

type Part = 'assetCoa' | 'assetOffice' | 'assetCse' | 'financeHandover' | 'gaHandover'
/** `names` are those of the stored text. Whoever entrusts it to somebody else has cleared nothing yet. */
function filedAs(
  names: Partial<Record<'content' | 'remark', Part>>,
): Required<Pick<Opinion<DepartureHandover>, 'continues' | 'read' | 'write'>> {
  // `names` says under which name of the stored text a part is kept: the asset cards use
  // `content`, finance and payroll use `remark`. Exchanging them would make `read` look for a part
  // in the wrong place.
  const { read, write } = inJson<DepartureHandover>(names, { dated: true })
  // The wrapper answers 'entrust' with an empty text and passes any other decision on to
  // `inJson`'s own `write`.
  return { continues: true, read, write: (doc, decision) => (decision === 'entrust' ? '' : write(doc)) }
}
/**
 * With no fields and no names, nothing typed goes into the stored text. `read` is left out, as
 * there is no part to bring back.
 */
const signs = { fields: [], write: inJson<DepartureHandover>({}, { dated: true }).write }
/** Until somebody writes on a card of this node, what the record says stands in its place. */
const isUntold = (node: string) => (doc: DepartureHandover) =>
  doc.taskNode !== node && !savedOpinions(doc).some(saved => nodeOf(saved) === node)

/**
 * The order here is the order of the sections on the page and has to agree with the numbers in the
 * titles. The node names are compared literally with `taskNode` and the saved opinions, so they
 * must match the workflow's exactly.
 */
const assets: [node: string, title: string, key: 'assetCoa' | 'assetOffice' | 'assetCse'][] = [
  ['系统人员', '1.电脑、OA和企业邮箱', 'assetCoa'],
  ['行政人员', '2.办公用品（消耗品免）、餐卡、电子门禁、书籍和工具', 'assetOffice'],
  ['法务人员', '3.采办合同、公司印章和证件', 'assetCse'],
]
/**
 * The head of the department has no part in `assets` but signs for them. Adding the node here
 * makes the asset sections show while the task waits there, even if no asset field is filled.
 */
const assetNodes = [...assets.map(([node]) => node), '综合管理部负责人']
/** All of the assets show as soon as one of them matters. */
const areAssetsDue = (doc: DepartureHandover) =>
  assets.some(([, , key]) => doc[key] || doc[`${key}Handler`]) ||
  [doc.taskNode ?? '', ...savedOpinions(doc).map(nodeOf)].some(node => assetNodes.includes(node))

/**
 * Rows and card complement each other. With the task at 系统人员, the two rows of that section give
 * way to the input, while 行政人员, with no opinion saved yet, still shows what the record has in
 * `assetOffice` and `assetOfficeHandler`.
 */
const clears = ([node, title, key]: (typeof assets)[number]): Section<DepartureHandover> => ({
  when: areAssetsDue,
  rows: [
    { label: title, value: key, kind: 'block', none: '-', when: isUntold(node) },
    { label: `经办人（${node}）`, value: `${key}Handler`, when: isUntold(node) },
  ],
  opinions: [
    {
      nodes: [node],
      title,
      signedAs: `经办人（${node}）：`,
      ...filedAs({ content: key }),
      fields: [{ key, kind: 'text', placeholder: '请输入处理情况' }],
    },
  ],
})
/**
 * The title is empty because the surrounding section already has one; the signer is told by
 * `signedAs`.
 */
const settles = (
  node: string,
  signedAs: string,
  key: Part,
  placeholder: string,
): Opinion<DepartureHandover> => ({
  nodes: [node],
  title: '',
  signedAs,
  dated: true,
  ...filedAs({ remark: key }),
  fields: [{ key, kind: 'area', max: 500, placeholder, none: '暂无内容' }],
})

/**
 * Sections stand in the order of the page. The assets appear conditionally, whereas finance and
 * payroll have no `when` of their own: there just the record rows come and go.
 */
export const departureSections: Section<DepartureHandover>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'submitAuditUser' },
      { label: '所在部门', value: 'deptName' },
      { label: '申请编号', value: 'applicationNumber' },
      { label: '申请时间', value: 'createTime', kind: 'time' },
      { label: '离职员工', value: 'employeeName' },
      { label: '最后工作日', value: 'lastWorkDate' },
      { label: '交接人', value: 'receiver' },
      { label: '交接日期', value: 'handoverDate' },
    ],
    opinions: [{ nodes: ['部门部长'], title: '部门负责人', signedAs: '部门负责人：', ...signs }],
  },
  { title: '待办事项', rows: [{ value: 'toDoList', kind: 'html' }] },
  {
    title: '部门内部文件资料、对外联络部门及联系方式等',
    rows: [{ value: 'remark', kind: 'html' }],
  },
  { title: '其他附件', rows: [{ value: 'fileKey', kind: 'files' }] },
  {
    title: '综合管理部（资产交接）',
    when: areAssetsDue,
    notes: [
      '员工领用的电脑、工具、书籍、文具（消耗品免）、电子门禁、餐卡、公司提供的手机费用报销、公司电子邮箱、印章、证件等是否交回或办理注销？如财产有损失应按公司规定进行赔偿。',
    ],
  },
  ...assets.map(clears),
  {
    opinions: [
      {
        nodes: ['综合管理部负责人'],
        title: '部门负责人',
        signedAs: '部门负责人：',
        dated: true,
        ...signs,
      },
    ],
  },
  {
    title: '财务部（财务交接）',
    notes: ['是否欠还借款及所欠票据，是否有款项未支付？'],
    rows: [
      { value: 'financeHandover', kind: 'block', when: isUntold('财务经办人') },
      { label: '经办人：', value: 'financeHandoverHandler', when: isUntold('财务经办人') },
    ],
    opinions: [
      settles('财务经办人', '经办人：', 'financeHandover', '请输入财务交接内容...'),
      {
        nodes: ['财务负责人'],
        title: '部门负责人',
        signedAs: '部门负责人：',
        fields: [],
        // A fixed empty object, whatever the document or the decision. The `signs` cards go
        // through `inJson` with `dated` instead.
        write: () => '{}',
      },
    ],
  },
  {
    title: '综合管理部（工资等结算）',
    notes: [
      '是否同意计算工资、福利及办理档案、社会保险关系转移？是否需要履行保守商业秘密协议及竞业禁止协议，履行方式及公司支付费用情况。',
    ],
    rows: [
      { value: 'gaHandover', kind: 'block', when: isUntold('薪酬人员') },
      { label: '经办人（薪酬人员）：', value: 'gaHandoverHandler', when: isUntold('薪酬人员') },
    ],
    opinions: [
      settles('薪酬人员', '经办人（薪酬人员）：', 'gaHandover', '请输入工资等结算内容...'),
      {
        nodes: ['综合管理部负责人（工资结算）'],
        title: '部门负责人',
        signedAs: '部门负责人：',
        ...signs,
      },
    ],
  },
  {
    title: '离职员工确认',
    notes: ['本人同意上述内容的处理意见。'],
    opinions: [{ nodes: ['发起人'], title: '本人确认', dated: true, ...signs }],
  },
]
