/*
 * Describes the claim for travel costs, from the form to the server and back, and exports the
 * parts that the approvers' view shares. The server keeps the claim's own fields under `payment`,
 * next to the legs in `details`; `read` merges the two into one flat claim and `write` splits them
 * again. Amounts are entered by leg, and the totals are derived from the legs with the functions
 * of `travelCosts`. Zeros become blanks in `read` and turn back into zeros in `write`, so a change
 * to one usually needs a change to the other.
 */
import { companies, departments, posts, projects } from '@/api/lookups'
import { getList, path } from '@/api/requests'
import { blankIfZero } from '@/common/json'
import { currency, numberToChinese, subtract, sum } from '@/common/money'
import { isSame } from '@/common/options'
import { report } from '@/common/request'
import type { DocumentKind, Field, Id, Lines, Section, Shown } from '@/documents/shapes'
import { showToast } from '@/host'
import { allowance, costOf, costs, daysOf, totalOf, type Leg } from './travelCosts'

/**
 * The flat claim that the form and the detail work with. The names beside the ids are for display;
 * of these, `write` sends those of the project and the post, but not those of the company and the
 * department.
 */
export interface TravelClaim {
  id?: Id
  signId: Id
  signName?: string
  employeeName: string
  deptId: Id
  deptName?: string
  postId: Id
  postName: string
  programId: Id
  programName: string
  officeReason: string
  attachmentAmount: Id
  /**
   * A list kept as text. `write` sends '[]' when it is empty.
   */
  relationIds: string
  /**
   * The legs of the journey. The form derives its subtotals and total from them.
   */
  details: Leg[]
  /**
   * The total as the server stores it. The form doesn't use it: it adds up the legs, and `write`
   * sends that sum in its place.
   */
  applyMoney: Id
  /** A loan that the claim repays. */
  offsetMoney: Id
  /** Money that was spent without an invoice. No field shows it, but a save must send it back unchanged. */
  notInvoiceMoney?: Id
  receiver: string
  fileKey: string
  remark: string
  /**
   * Set by `write` on saving, 0 for a draft and 1 for a submitted claim, whatever the loaded claim
   * holds.
   */
  auditStatus: number
  payStatus?: Id
  actualMoney?: number
  createTime?: string
}
/**
 * The claim's own fields without the legs, which travel beside them.
 */
type Payment = Omit<TravelClaim, 'details'>
/**
 * Fields can arrive at the top level, under `payment` or in both places. `read` settles which one
 * counts.
 */
interface Reply extends Partial<TravelClaim> {
  payment?: Payment
}

/**
 * Split at the spaces to get the options, so the name of a seat class must not contain a space.
 */
const seats =
  '公务舱及以上 轮船二等舱位 经济舱 火车商务座 火车一等座 火车二等座 火车硬座 火车硬卧 火车软卧 长途汽车 其他'

/**
 * Serves both the locked department field and the search for an employee, because departments are
 * listed by company.
 */
const noCompany = '请先选择所属主体'

/** Fills in the department and post of the employee with this name, unless the user has chosen them meanwhile. */
async function findEmployee(name: string, claim: TravelClaim): Promise<Partial<TravelClaim>> {
  // An empty result leaves the claim as it is. A blank name must not start a search.
  if (!name.trim()) return {}
  // Remembers the choices from before the request, to compare them with the claim once the reply
  // is in. This works only if `claim` is the object that the form goes on changing: a copy would
  // look untouched.
  const { signId, deptId: oldDept, postId: oldPost } = claim
  type Employee = Pick<TravelClaim, 'deptId' | 'deptName' | 'postId' | 'postName'>
  // A failed request is reported and leaves `found` without a list, while a search without a match
  // gives an empty one. The messages below depend on that difference.
  const found = await getList<Employee>(path`datamanager/employee/listByUserName/${name.trim()}`).catch(
    report,
  )
  // With several employees of the same name the first is taken, and the user is told so.
  const [employee, ...others] = found ?? []
  if (!employee) {
    const reason = found ? '未找到该员工信息' : '获取员工信息失败'
    // When the search worked but found nobody and no company is chosen, the user is sent to the
    // company first, since the department can't be picked by hand without it. A failed request
    // keeps its own message even then.
    showToast(found && !signId ? noCompany : `${reason}，请手动选择部门和职务`)
    return {}
  }
  // `others` leaves out the first employee, hence the 1: three matches leave two others and are
  // announced as 3.
  if (others.length) showToast(`找到 ${others.length + 1} 个同名员工，已自动选择第一个`)
  const { deptId, deptName, postId, postName } = employee
  // Department and post are judged separately, and each id goes together with its name. If the
  // user picked a department while the request ran, that stays and the post is still filled in.
  return {
    ...(claim.deptId === oldDept && { deptId, deptName }),
    ...(claim.postId === oldPost && { postId, postName }),
  }
}
/**
 * Returns a function of the claim, so the placeholder depends on whether a name has been entered
 * yet.
 */
const afterName =
  (placeholder: string) =>
  ({ employeeName }: TravelClaim) =>
    employeeName ? placeholder : '输入姓名后自动获取'

/**
 * `as const` keeps the kind as the literal 'money'. As a plain string it would no longer fit the
 * type of a field once spread into one.
 */
const amount = { kind: 'money', unit: '元', placeholder: '请输入金额' } as const
const cost = (label: string, key: 'seatMoney' | 'roomMoney' | 'transportMoney'): Field<Leg> => ({
  ...amount,
  key,
  label,
  none: '0.00元',
})

/**
 * The legs as the form edits them. The days follow from the dates and the allowance from the days:
 * 2025-01-30 to 2025-02-02 makes 4 days, and 4 times 150 gives 600. The allowance is marked as
 * fixed, the days are not.
 */
const legs: Lines<TravelClaim> = {
  key: 'details',
  kind: 'lines',
  label: number => `第 ${number} 项`,
  // Stands in for what isn't filled in yet, so a new leg still has a readable heading: 出发地 → 到达地
  // -- 至 --.
  heading: ({ startPlace, endPlace, startDate, endDate }) =>
    `${startPlace || '出发地'} → ${endPlace || '到达地'} ${startDate || '--'} 至 ${endDate || '--'}`,
  // A leg without costs gets no tag. The sum includes the allowance, so a leg can have one before
  // any amount is typed in.
  tag: leg => (costOf(leg) ? { label: `¥${currency(costOf(leg))}`, tone: 'plain' } : undefined),
  remove: { question: '确定要删除这行费用明细吗？' },
  required: '请至少填写一行费用明细',
  requiredInFirst: ['startDate', 'endDate', 'startPlace', 'endPlace'],
  rows: [
    { key: 'startDate', label: '出发日期', kind: 'date', placeholder: '请选择' },
    { key: 'endDate', label: '到达日期', kind: 'date', placeholder: '请选择' },
    { key: 'startPlace', label: '出发地', kind: 'text', placeholder: '请输入' },
    { key: 'endPlace', label: '到达地', kind: 'text', placeholder: '请输入' },
    {
      key: 'seatType',
      label: '席别',
      kind: 'choice',
      options: seats.split(' '),
      listTitle: '请选择席别',
    },
    cost('车船飞机费', 'seatMoney'),
    { key: 'offDay', label: '天数', kind: 'number', unit: '天', follows: daysOf, none: '0天' },
    { key: 'standardMoney', label: '出差补助', kind: 'money', unit: '元', follows: allowance, fixed: true },
    cost('住宿费', 'roomMoney'),
    cost('交通费', 'transportMoney'),
    { key: 'otherType', label: '其他费用类别', kind: 'text', placeholder: '请输入类别' },
    { ...amount, key: 'otherMoney', label: '其他费用金额' },
  ],
}
const money = (label: string, key: keyof Leg) =>
  ({ label, value: key, kind: 'money', unit: '元', none: '0.00元' }) as const
/**
 * The same legs for reading. The category and amount of other costs appear independently of each
 * other, each when it has a value.
 */
const legsToRead: Lines<TravelClaim> = {
  key: 'details',
  kind: 'lines',
  label: number => `第${number}项`,
  none: '-',
  rows: [
    {
      label: '出差日期',
      // With a date missing this yields an empty value instead of half a period, which leaves the
      // row to its `none` text.
      value: ({ startDate, endDate }) => startDate && endDate && `${startDate} 至 ${endDate}`,
    },
    { label: '出发地', value: 'startPlace' },
    { label: '到达地', value: 'endPlace' },
    { label: '席别', value: 'seatType' },
    money('车船飞机费', 'seatMoney'),
    { label: '天数', value: ({ offDay }) => Number(offDay) || 0, unit: '天' },
    money('出差补助', 'standardMoney'),
    money('住宿费', 'roomMoney'),
    money('交通费', 'transportMoney'),
    { label: '其他费用类别', value: 'otherType', when: leg => leg.otherType },
    { ...money('其他费用金额', 'otherMoney'), when: leg => Number(leg.otherMoney) },
  ],
}
/**
 * The figures that `read` blanks when they are 0, so that the form shows an empty field instead.
 * The allowance isn't among them because the form derives it; `write` adds it to the list for the
 * conversion to numbers.
 */
const typedFigures = ['seatMoney', 'offDay', 'roomMoney', 'transportMoney', 'otherMoney'] as const
/**
 * The default covers a claim whose `details` are undefined, for which the total is that of no
 * legs.
 */
const total = ({ details = [] }: TravelClaim) => totalOf(details)
/**
 * Used by the form and the detail alike. Both add up the legs, so the subtotals don't depend on
 * the stored `applyMoney`.
 */
const sums: Section<TravelClaim> = {
  title: '小计',
  when: ({ details }) => details?.length,
  rows: [
    ...costs.map(([label, key]): Shown<TravelClaim> => ({
      label,
      // Adds one kind of cost across the legs: fares of 100 and 50 give 150. The rows come from
      // `costs`, which `costOf` uses as well, so a kind added there enters both the subtotals and
      // the total.
      value: ({ details = [] }) => sum(details.map(leg => leg[key])),
      kind: 'money',
      unit: '元',
    })),
    {
      label: '合计',
      value: doc => `（${numberToChinese(total(doc))}）${currency(total(doc))}元`,
      strong: true,
    },
  ],
}
/**
 * Shared with the approvers' view, so a row added here appears there too.
 */
export const basicsToRead: Shown<TravelClaim>[] = [
  { label: '所属主体', value: 'signName' },
  { label: '部门', value: 'deptName' },
  { label: '项目', value: 'programName' },
  { label: '姓名', value: 'employeeName' },
  { label: '职务', value: 'postName' },
  { label: '出差事由', value: 'officeReason' },
  { label: '附件张数', value: 'attachmentAmount', unit: '张', none: '0张' },
]
/**
 * Uses the stored total, for screens that read a saved claim: 1300 claimed with a loan of 500
 * leaves 800. The form subtracts from the current sum of the legs instead.
 */
export const payable = (doc: TravelClaim) => subtract(doc.applyMoney, doc.offsetMoney)
/**
 * Compared with `isSame` because an `Id` can be a number or text.
 */
const isPaid = ({ payStatus }: TravelClaim) => isSame(payStatus, 1)
export const payment: Shown<TravelClaim> = {
  label: '付款状态',
  value: doc => (isPaid(doc) ? '已付款' : '待付款'),
  tone: doc => (isPaid(doc) ? 'good' : 'wait'),
}

export const travelClaim: DocumentKind<TravelClaim> = {
  name: '差旅费报销',
  flowType: 'officePayment',
  screens: {
    list: '/pages/travelExpenses/index',
    form: '/pages/travelExpenses/add',
    detail: '/pages/travelExpenses/detail',
  },
  requests: {
    list: 'GET datamanager/officepayment/list',
    detail: 'GET datamanager/officepayment/{id}',
    submit: 'POST datamanager/officepayment',
    update: 'PUT datamanager/officepayment',
    remove: 'DELETE datamanager/officepayment/{id}',
  },
  actions: {
    submit: { label: '提交审核' },
    draft: { needs: ['employeeName'], missing: '请至少输入姓名', waiting: '保存中...' },
    edit: { label: '修改' },
    withdraw: { question: '确定要撤回该差旅费报销申请吗？' },
    remove: { question: '确定要删除该差旅费报销申请吗？' },
  },
  autosaves: true,
  permissions: { edit: 'datamanager:officepayment:edit', remove: 'datamanager:officepayment:remove' },
  detailActions: { remove: { question: '确定要删除这条记录吗？' } },
  statusKey: 'auditStatus',
  states: { 4: null },

  // Turns a reply into the flat claim. Where both parts have a field, the top level wins, because
  // it is spread last. The total is the exception: a 0 there gives way to the one under `payment`,
  // so 0 beside 500 yields 500. Missing legs become an empty list, which `write` and the totals
  // rely on.
  read({ payment, ...reply }: Reply) {
    const claim = { ...payment, ...reply }
    return {
      ...claim,
      applyMoney: blankIfZero(reply.applyMoney) || payment?.applyMoney,
      // `write` sends an empty number as 0.
      attachmentAmount: blankIfZero(claim.attachmentAmount),
      offsetMoney: blankIfZero(claim.offsetMoney),
      details: (reply.details ?? []).map(leg => ({
        ...leg,
        ...Object.fromEntries(typedFigures.map(key => [key, blankIfZero(leg[key])])),
      })),
    } as TravelClaim
  },
  // Rebuilds the two parts. Ids that aren't chosen go as null, not as empty text. The total is
  // taken from the legs, so it can't differ from them. `sum` with a single value serves as the
  // conversion to a number: the text '1,000.05' becomes 1000.05, where `Number` would give NaN.
  write: (claim, { draft }) => ({
    payment: {
      ...(claim.id && { id: claim.id }),
      signId: claim.signId,
      deptId: claim.deptId || null,
      programId: claim.programId || null,
      programName: claim.programName ?? '',
      employeeName: claim.employeeName,
      postId: claim.postId || null,
      postName: claim.postName ?? '',
      officeReason: claim.officeReason,
      attachmentAmount: Number(claim.attachmentAmount) || 0,
      offsetMoney: Number(claim.offsetMoney) || 0,
      notInvoiceMoney: Number(claim.notInvoiceMoney) || 0,
      applyMoney: totalOf(claim.details),
      remark: claim.remark,
      receiver: claim.receiver,
      fileKey: claim.fileKey,
      relationIds: claim.relationIds || '[]',
      auditStatus: draft ? 0 : 1,
    },
    details: claim.details.map(leg => ({
      ...leg,
      ...Object.fromEntries([...typedFigures, 'standardMoney' as const].map(key => [key, sum([leg[key]])])),
    })),
  }),

  list: {
    unsorted: true,
    withoutStates: true,
    heading: 'officeReason',
    draftsInDetail: true,
    buttonsOnCards: true,
    pageSize: 20,
    endAfter: 20,
    filters: [
      { key: 'employeeName', label: '报销人', kind: 'text' },
      { key: 'officeReason', label: '申请事由', kind: 'text' },
    ],
    rows: [
      { label: '报销人', value: 'employeeName', none: '-' },
      { label: '项目', value: 'programName', none: '-' },
      { label: '申请金额', value: 'applyMoney', kind: 'money', unit: '元', none: '0.00元' },
      { label: '申请时间', value: 'createTime', kind: 'time', none: '-' },
      payment,
    ],
  },

  form: {
    title: '差旅费报销',
    sections: [
      {
        title: '基本信息',
        rows: [
          {
            key: 'signId',
            label: '所属主体',
            kind: 'choice',
            required: true,
            options: companies,
            listTitle: '请选择所属主体',
            nameKey: 'signName',
          },
          { key: 'employeeName', label: '姓名', kind: 'text', required: true, fills: findEmployee },
          {
            key: 'deptId',
            label: '部门',
            kind: 'choice',
            placeholder: afterName('请选择部门'),
            after: 'employeeName',
            // Depends on the chosen company, so the options differ from one claim to the next.
            options: ({ signId }) => departments(signId),
            listTitle: '请选择部门',
            nameKey: 'deptName',
            // The text is the reason for the lock; undefined leaves the field open.
            locked: ({ signId }) => (signId ? undefined : noCompany),
            none: '该主体下暂无部门数据',
          },
          {
            key: 'postId',
            label: '职务',
            kind: 'choice',
            placeholder: afterName('请选择职务'),
            after: 'employeeName',
            options: posts,
            listTitle: '请选择职务',
            nameKey: 'postName',
          },
          {
            key: 'programId',
            label: '项目',
            kind: 'choice',
            options: projects,
            listTitle: '请选择项目',
            nameKey: 'programName',
          },
          { key: 'officeReason', label: '出差事由', kind: 'text', required: true },
          {
            key: 'attachmentAmount',
            label: '附件张数',
            kind: 'number',
            decimals: 0,
            required: true,
            unit: '张',
          },
          { key: 'relationIds', label: '关联审批单', kind: 'approvals' },
        ],
      },
      { title: '费用明细', rows: [legs] },
      sums,
      {
        title: '金额信息',
        rows: [
          { label: '申请金额', value: total, kind: 'money', unit: '元' },
          { ...amount, key: 'offsetMoney', label: '借款金额' },
          {
            label: '应付金额',
            // Works on the legs as they stand, because `applyMoney` is not updated while the user
            // types.
            value: doc => subtract(total(doc), doc.offsetMoney),
            kind: 'money',
            unit: '元',
            tone: () => 'info',
          },
          { key: 'receiver', label: '领款人', kind: 'text', required: true },
        ],
      },
      { title: '其他附件', rows: [{ key: 'fileKey', kind: 'files', buttonText: '上传附件' }] },
      { title: '备注', rows: [{ key: 'remark', kind: 'area', max: 500 }] },
    ],
  },

  progressTab: '审批流程',
  draftsHaveProgress: true,
  detail: [
    {
      tab: '报销信息',
      title: '基本信息',
      none: '-',
      rows: [...basicsToRead, { label: '申请时间', value: 'createTime', kind: 'time' }],
    },
    { title: '费用明细', when: ({ details }) => details?.length, rows: [legsToRead] },
    sums,
    {
      title: '金额信息',
      none: '¥ 0.00',
      rows: [
        { label: '申请金额', value: 'applyMoney', kind: 'money', unit: '¥ ' },
        { label: '借款金额', value: 'offsetMoney', kind: 'money', unit: '¥ ' },
        { label: '应付金额', value: payable, kind: 'money', unit: '¥ ' },
        { label: '领款人', value: 'receiver', none: '-' },
        payment,
        {
          label: '实付金额',
          value: 'actualMoney',
          kind: 'money',
          unit: '¥ ',
          tone: () => 'info',
          // Hides the amount until the claim is paid, and also when a paid claim has no amount or
          // 0.
          when: doc => isPaid(doc) && Number(doc.actualMoney),
        },
      ],
    },
    { title: '其他附件', rows: [{ value: 'fileKey', kind: 'files' }] },
    { title: '关联审批单', rows: [{ value: 'relationIds', kind: 'approvals' }] },
    { title: '备注信息', rows: [{ value: 'remark', kind: 'block' }] },
  ],
}
