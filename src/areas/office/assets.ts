/*
 * Describes the request to buy fixed assets: its data, its server calls and its list, form and
 * detail screens. The server nests the application beside the company and the lines, so `read`
 * flattens a reply into one document and `write` takes it apart again for sending. Line costs come
 * from `costOf` wherever they are shown or added up, and the form stores no cost of its own. The
 * total is computed anew in `write`, while the detail screen shows the stored one. For the
 * company, `write` prefers the record picked in the form, then the one found by id, then a bare id
 * and name.
 */
import { companies, nameFrom, programs } from '@/api/lookups'
import { formatDate } from '@/common/format'
import { currency, multiply, numberToChinese, round, sum } from '@/common/money'
import { isSame, optionOf } from '@/common/options'
import { isDraftOrRejected, tagOf } from '@/documents/kind'
import type { DocumentKind, Id, Lines } from '@/documents/shapes'
import { useSession } from '@/store/session'

/**
 * Quantity and price may be text while being edited, which is why checks and `write` pass them
 * through `Number`.
 */
interface Asset {
  assetName: string
  specification: string
  quantity: Id
  unitPrice: Id
  intendedUser: string
}
/** A company as the tree of the organisation has it, with its departments. */
interface Company {
  id: Id
  label?: string
  name?: string
}
/** A request to buy fixed assets. */
export interface AssetsApplication {
  id?: Id
  userName: string
  deptName?: string
  companyId: Id
  companyName: string
  /**
   * Set when the user picks a company in the form. `read` does not fill it, so for a reopened
   * application `write` looks the record up by `companyId`.
   */
  company?: Company
  /** "1" for research and development. */
  type: string
  programId: Id
  programName?: string
  relationIds: string
  budget: Id
  reason: string
  supplierList: string
  items: Asset[]
  totalAmount?: Id
  attachmentIds: string
  status: string
  createTime?: string
}
/**
 * With `application` this is a full reply, without it a row of the list. `contractCompany` has two
 * types: a whole record at this level, only an id inside `application`.
 */
interface Reply {
  application?: Partial<AssetsApplication> & { contractCompany?: Id }
  userName?: string
  deptName?: string
  contractCompany?: Company
  items?: Asset[]
}

/**
 * Rounds each line before anything is summed, so the total equals the sum of the line amounts a
 * user sees: 3 at 19.99 make 59.97, and with a second line of 10 the total is 69.97.
 */
export const costOf = ({ quantity, unitPrice }: Asset) => round(multiply(quantity, unitPrice))
const totalOf = ({ items }: AssetsApplication) => sum(items.map(costOf))
/** Whoever writes one without a name is its applicant. */
const applicantIn = ({ userName }: Pick<AssetsApplication, 'userName'>) =>
  userName || useSession().userInfo.nickName
/**
 * A blank amount is treated as 0, so `numberToChinese` is not handed an empty string or undefined.
 */
const capitals = (amount: Id) => numberToChinese(amount || 0, { zeros: '元角' })
/**
 * Used by the form, the detail screen and the approval view. The values are text, so code that
 * compares them with a number goes through `isSame`.
 */
export const types = [
  { value: '0', label: '非研发类' },
  { value: '1', label: '研发类' },
]

/**
 * The editable table; `linesToRead` is its counterpart on the detail screen, and a new field needs
 * a row in both. The last row has no `key`: it is recomputed from quantity and price, in figures
 * and in capitals, and nothing of it is stored.
 */
const lines: Lines<AssetsApplication> = {
  key: 'items',
  kind: 'lines',
  label: '明细',
  required: '请至少添加一项资产明细',
  addText: '添加一项',
  counted: '项',
  remove: { question: '确定要删除这个资产明细吗？' },
  rows: [
    { key: 'assetName', label: '资产名称', kind: 'text', required: true },
    { key: 'specification', label: '规格型号', kind: 'text' },
    {
      key: 'quantity',
      label: '数量',
      kind: 'number',
      decimals: 0,
      placeholder: '请输入数量',
      required: '请输入有效数量',
      // Takes nothing from the line, so the suggested quantity is 1 whatever else has been filled
      // in.
      follows: () => 1,
      // Puts an unusable entry back to 1: '' and '0' count as 0, and letters give NaN, which is
      // not above 0 either. For 5 the empty object changes nothing.
      fills: (quantity: Id) => (Number(quantity) > 0 ? {} : { quantity: 1 }),
      // A check pairs a condition that must hold with the message for when it does not. This one
      // still matters for lines whose quantity did not pass through `fills`.
      checks: ({ quantity }) => [[Number(quantity) > 0, '请输入有效数量']],
    },
    {
      key: 'unitPrice',
      label: '单价（元）',
      kind: 'money',
      placeholder: '请输入单价',
      required: '请输入有效单价',
      // A price of 0 is refused, so an asset that costs nothing cannot be submitted; 0.01 passes.
      checks: ({ unitPrice }) => [[Number(unitPrice) > 0, '请输入有效单价']],
    },
    { key: 'intendedUser', label: '拟使用人', kind: 'text', required: true },
    { label: '合计', value: line => `¥${currency(costOf(line))}（${capitals(costOf(line))}）` },
  ],
}
/**
 * The cost is derived from the line here as well, so it needs no field in the reply.
 */
const linesToRead: Lines<AssetsApplication> = {
  key: 'items',
  kind: 'lines',
  label: '明细',
  none: '无',
  rows: [
    { label: '资产名称', value: 'assetName' },
    { label: '规格型号', value: 'specification' },
    { label: '数量', value: 'quantity', none: '0' },
    { label: '单价（元）', value: 'unitPrice', kind: 'money', none: '0.00' },
    { label: '拟使用人', value: 'intendedUser' },
    { label: '合计：', value: costOf, kind: 'money', unit: '元' },
  ],
}
/** An amount, with its capitals on the next line. */
const written = (amount: Id = 0, sign = '') =>
  `${sign}${currency(amount)}${Number(amount) ? `\n${capitals(amount)}` : ''}`

/**
 * Four writing requests look alike: a new application is posted to the base path, a draft goes to
 * 'temporaryStorage/submit' and an update to 'temporaryStorage/resubmit'; deletion also lies under
 * 'temporaryStorage'. The list row refers to `assets` itself, which works because its function
 * runs only after the constant has been assigned.
 */
export const assets: DocumentKind<AssetsApplication> = {
  name: '资产申请',
  flowType: 'assetsApplication',
  screens: {
    list: '/pages/fixedproperty/index',
    form: '/pages/fixedproperty/add',
    detail: '/pages/fixedproperty/detail',
  },
  requests: {
    list: 'GET datamanager/assets/application/list/nowUser',
    detail: 'GET datamanager/assets/application/{id}',
    submit: 'POST datamanager/assets/application',
    update: 'PUT datamanager/assets/application/temporaryStorage/resubmit',
    draft: 'PUT datamanager/assets/application/temporaryStorage/submit',
    remove: 'PUT datamanager/assets/application/temporaryStorage/delete/{id}',
    withdraw: 'PUT datamanager/assets/application/withdraw/{id}',
  },
  actions: {
    draft: { done: '保存成功' },
    remove: { question: '确定要删除此资产申请记录吗？' },
    withdraw: { question: '确认撤回该资产申请?', waiting: '处理中...' },
  },
  detailActions: { edit: { label: '编 辑', when: isDraftOrRejected }, withdraw: { label: '撤 回' } },
  states: { 1: { label: '审核中' }, 4: {} },
  laterStates: { label: '未知状态', tone: 'plain' },

  // The sources rank differently by field. The applicant's name comes from the application first,
  // and `||` skips an empty one; department and company id come from the outer reply first.
  // Missing lines become an empty array, so that `totalOf` and `write` can map over them.
  // `companyName` stays undefined without an outer company, and the detail screen then looks the
  // name up by id.
  read(reply: Reply) {
    const { application } = reply
    if (!application) return reply as AssetsApplication // a row of the list
    return {
      ...application,
      userName: application.userName || reply.userName,
      deptName: reply.deptName ?? application.deptName,
      companyId: reply.contractCompany?.id ?? application.contractCompany ?? '',
      companyName: reply.contractCompany?.name,
      items: reply.items ?? [],
    } as AssetsApplication
  },
  // The company goes along as its whole part of the organisation.
  write: async ({ id, userName, items, ...doc }) => ({
    application: {
      ...(id && { id }),
      applicationDate: formatDate(new Date()),
      totalAmount: totalOf({ items } as AssetsApplication),
      attachmentIds: doc.attachmentIds,
      reason: doc.reason,
      detailReason: doc.reason,
      supplierList: doc.supplierList,
      budget: Number(doc.budget) || 0,
      type: doc.type,
      programId: doc.programId,
      relationIds: doc.relationIds,
    },
    userName: applicantIn({ userName }),
    contractCompany: doc.company ??
      optionOf(await companies(), doc.companyId)?.record ?? { id: doc.companyId, name: doc.companyName },
    items: items.map(({ assetName, specification, quantity, unitPrice, intendedUser }) => ({
      assetName,
      specification,
      quantity: Number(quantity),
      unitPrice: Number(unitPrice),
      intendedUser,
    })),
  }),

  list: {
    title: '固定资产',
    heading: 'reason',
    aside: 'createTime',
    tag: () => undefined, // it stands below
    rows: [{ value: doc => tagOf(assets, doc), kind: 'tag' }],
    unpaged: true,
    endAfter: 12,
  },

  form: {
    title: ({ id }) => (id ? '编辑资产申请' : '新增资产申请'),
    // Being a function, it reads the session when a form is started, not when the module loads.
    // Type '0' gives the radio a choice from the outset.
    initial: () => ({ userName: useSession().userInfo.nickName, type: '0' }),
    sections: [
      {
        title: '基本信息',
        rows: [
          { label: '申请人', value: applicantIn },
          {
            key: 'companyId',
            label: '所属主体',
            kind: 'choice',
            required: true,
            options: companies,
            listTitle: '请选择所属主体',
            nameKey: 'companyName',
            // Keeps the whole record beside the id and name, because `write` sends the company as
            // a record.
            fills: (company: Company) => ({ company }),
          },
          {
            key: 'type',
            label: '类型',
            kind: 'radio',
            required: true,
            options: types,
            // Switching to '0' clears both project fields; clearing just the id would leave the
            // name of a project that is no longer linked. Switching to '1' returns an empty object
            // and keeps them.
            fills: (type: Id) => (isSame(type, 0) ? { programId: '', programName: '' } : {}),
          },
          {
            key: 'programId',
            label: '关联项目',
            kind: 'choice',
            options: programs,
            listTitle: '请选择关联项目',
            nameKey: 'programName',
          },
          { key: 'relationIds', label: '关联审批单', kind: 'approvals' },
          {
            key: 'budget',
            label: '预算总额（元）',
            kind: 'money',
            placeholder: '请输入预算总额',
            required: '请输入有效的预算总额',
            // A blank budget counts as 0 and fails.
            checks: ({ budget }) => [[Number(budget) > 0, '请输入有效的预算总额']],
            // Shows the capitals under the same condition as the check, so a blank or zero budget
            // has no hint.
            hint: ({ budget }) => (Number(budget) > 0 ? capitals(budget) : ''),
          },
        ],
      },
      { title: '申请原因', rows: [{ key: 'reason', kind: 'area', max: 50, required: true }] },
      {
        title: '推荐供应商名单',
        rows: [
          { key: 'supplierList', kind: 'area', max: 1000, required: true, placeholder: '请输入推荐供应商' },
        ],
      },
      { rows: [lines] },
      {
        title: '相关附件',
        rows: [
          {
            key: 'attachmentIds',
            kind: 'files',
            path: 'common/uploadMulti/returnUrl',
            formField: 'files',
            count: 5,
            buttonText: '上传附件',
            accept: ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx', 'txt'],
          },
        ],
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '无',
      rows: [
        { label: '申请人', value: 'userName' },
        { label: '部门', value: 'deptName' },
        { label: '所属主体', value: doc => doc.companyName || nameFrom(companies, doc.companyId) },
        { label: '类型', value: ({ type }) => optionOf(types, type)?.label },
        { label: '关联项目', value: doc => doc.programName || nameFrom(programs, doc.programId), none: '-' },
        { label: '预算总额', value: ({ budget }) => written(budget, '¥') },
      ],
    },
    { title: '申请原因', none: '无', rows: [{ value: 'reason', kind: 'block' }] },
    { title: '推荐供应商', none: '无', rows: [{ value: 'supplierList', kind: 'block' }] },
    { title: '相关附件', rows: [{ value: 'attachmentIds', kind: 'files' }] },
    { title: '关联审批单', rows: [{ value: 'relationIds', kind: 'approvals' }] },
    { when: ({ items }) => items?.length, rows: [linesToRead] },
    {
      title: '总计信息',
      // Unlike the section above, this one does not test the length: an empty array is truthy, so
      // the total shows even for an application without lines. It is hidden only while `items` is
      // missing.
      when: ({ items }) => items,
      rows: [
        { label: '总金额（元）', value: ({ totalAmount }) => written(totalAmount), tone: () => 'info' }, // as stored
      ],
    },
  ],
}
