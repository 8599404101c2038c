/*
 * Defines the application for an invoice as one document kind, from which its list, form and
 * detail are built. Replies pass through `readInvoicing`, which settles on one set of field names
 * and blanks empty numbers; `write` does the reverse and separates the application from its lines.
 * Subtotals and the total are worked out from the lines wherever they are shown and are never
 * sent. `copyOf` reuses the whole kind and changes just what the form starts with.
 */
import { companies, customers, departments, programs } from '@/api/lookups'
import { get } from '@/api/requests'
import { blankIfZero } from '@/common/json'
import { multiply, round, sum } from '@/common/money'
import { isNone } from '@/components/fields/fields'
import { executionOf, loadDocument } from '@/documents/kind'
import type { DocumentKind, Id, Section, Shown } from '@/documents/shapes'
import { open, showToast } from '@/host'

interface InvoiceLine {
  contractNo: string
  contractName: string
  contractAmount: Id
  invoicedAmount: Id
  applyInvoiceAmount: Id
  invoiceCategory: string
  deliveryNoteNo: string
  goodsName: string
  specModel: string
  unit: string
  /**
   * Quantity and price are '' while nothing is entered, since a 0 is read as empty.
   */
  quantity: Id
  price: Id
  /** In percent. */
  rate: Id
  remark: string
}
/** An application that asks one of the companies to issue invoices to a customer. */
export interface Invoicing {
  id?: Id
  reason: string
  signId: Id
  signName?: string
  deptId: Id
  deptName?: string
  programId: Id
  programName?: string
  userId: Id
  companyName?: string
  taxIdentificationNo: string
  address: string
  phone: string
  bankAccount: string
  remark: string
  fileKey: string
  detailList: InvoiceLine[]
  auditStatus?: number
  invoiceMoney?: number
  createTime?: string
  submitAuditUser?: string
}

/**
 * The fields of a line that `write` sends as text, the three contract amounts among them.
 * Quantity, price and rate are sent as numbers. A field that is in neither group is dropped on
 * saving, so a new one must be added here or there.
 */
const lineTexts = [
  'contractNo',
  'contractName',
  'contractAmount',
  'invoicedAmount',
  'applyInvoiceAmount',
  'invoiceCategory',
  'deliveryNoteNo',
  'goodsName',
  'specModel',
  'unit',
  'remark',
] as const

/**
 * Each line is rounded before the total is summed, so the total agrees with the subtotals on the
 * screen. Two lines of 1 × 15.125 give 15.13 each and 30.26 together, not 30.25.
 */
const subtotal = ({ quantity, price }: Pick<InvoiceLine, 'quantity' | 'price'>) =>
  round(multiply(quantity, price))
/**
 * Needs a list of lines; the rows that show it check for one first.
 */
const total = ({ detailList }: Invoicing) => sum(detailList.map(subtotal))
/**
 * In percent. Both messages of the rate field spell the number out, so they have to change along
 * with it.
 */
const maxRate = 13

type Reply = Record<string, unknown> & { invoice?: Record<string, unknown> }

/**
 * Reads the different replies of the server. The application's own fields are in `invoice` or in the reply itself. The
 * list of lines has one of four names, and prices and rates have one of two.
 */
export function readInvoicing({ invoice, ...reply }: Reply): Invoicing {
  // Empty fields of `invoice` are left out, or they would overwrite filled ones of the same name
  // in the reply when the two are merged below.
  const fields = Object.entries(invoice ?? {}).filter(([, value]) => !isNone(value))
  // The order decides if a reply has several lists: the first that is an array is taken, even an
  // empty one. A null under one name doesn't stop the search.
  const lines = ['invoiceDetail', 'detailList', 'details', 'detail']
    .map(key => reply[key])
    .find(Array.isArray)
  // Later spreads win: fields in `invoice` go before those of the reply, and the lines read here
  // replace any `detailList` among them. A price of 0 gives way to `unitPrice`. A rate of 0 gives
  // way to `taxRate` if there is one and stays 0 otherwise, so { rate: 0, taxRate: 6 } is read as
  // 6 and { rate: 0 } as 0.
  return {
    ...reply,
    ...Object.fromEntries(fields),
    // `write` sends an empty number as 0. A rate of 0 is a rate.
    detailList: ((lines ?? []) as Record<string, Id>[]).map(line => ({
      ...line,
      quantity: blankIfZero(line.quantity),
      price: blankIfZero(line.price) || blankIfZero(line.unitPrice),
      rate: blankIfZero(line.rate) || (line.taxRate ?? line.rate ?? ''),
    })),
  } as unknown as Invoicing
}

const basics: Section<Invoicing> = {
  tab: '开票信息',
  title: '基本信息',
  none: '-',
  rows: [
    { key: 'reason', label: '申请事由', kind: 'text', required: true },
    {
      key: 'signId',
      label: '开票主体',
      kind: 'choice',
      required: true,
      options: companies,
      listTitle: '请选择开票主体',
      nameKey: 'signName',
    },
    {
      key: 'deptId',
      label: '部门',
      kind: 'choice',
      after: 'signId',
      // The departments are those of the chosen company, so they are asked for with its id.
      options: ({ signId }) => departments(signId),
      listTitle: '请选择部门',
      nameKey: 'deptName',
      none: '该开票主体下暂无部门',
    },
    {
      key: 'programId',
      label: '项目名称',
      kind: 'choice',
      placeholder: '请选择项目',
      options: programs,
      listTitle: '请选择项目',
      nameKey: 'programName',
    },
    {
      key: 'userId',
      label: '客户名称',
      kind: 'choice',
      placeholder: '请选择客户',
      required: true,
      options: {
        // Customers are searched for by name instead of being listed.
        search: name =>
          customers.search(name).catch(failure => {
            showToast('搜索失败')
            // Thrown again so that the caller still learns of the failure and doesn't take it for
            // an empty result.
            throw failure
          }),
      },
      listTitle: '请选择客户',
      searchWords: {
        hint: '请输入客户名称搜索',
        startText: '请输入客户名称进行搜索',
        emptyText: '暂无搜索结果',
      },
      nameKey: 'companyName',
    },
    { key: 'taxIdentificationNo', label: '纳税识别号', kind: 'text', required: true },
    { key: 'address', label: '地址', kind: 'text' },
    { key: 'phone', label: '电话', kind: 'text' },
    { key: 'bankAccount', label: '开户行及账号', kind: 'text' },
    { key: 'remark', label: '申请备注', kind: 'area' },
  ],
}
/**
 * Used unchanged by the form and the detail, like `basics`.
 */
const files: Section<Invoicing> = {
  title: '相关附件',
  rows: [{ key: 'fileKey', kind: 'files', buttonText: '上传附件' }],
}
const contents: Section<Invoicing> = {
  title: '发票内容',
  none: '-',
  rows: [
    {
      key: 'detailList',
      kind: 'lines',
      label: '明细',
      addText: '添加一行',
      required: '请至少填写一条发票内容',
      // `required` is about having lines; this is about having something in them. A line with just
      // a contract number or a rate doesn't count, but one line with goods, a quantity or a price
      // is enough for the whole list.
      checks: ({ detailList }) => [
        [
          detailList.some(({ goodsName, quantity, price }) => goodsName || quantity || price),
          '请至少填写一条发票内容',
        ],
      ],
      rows: [
        { key: 'contractNo', label: '合同编号', kind: 'text' },
        { key: 'contractName', label: '合同名称', kind: 'text' },
        { key: 'contractAmount', label: '合同金额', kind: 'number' },
        { key: 'invoicedAmount', label: '已开发票金额', kind: 'number' },
        { key: 'applyInvoiceAmount', label: '本次申请开票金额', kind: 'number' },
        { key: 'invoiceCategory', label: '发票类别', kind: 'text' },
        { key: 'deliveryNoteNo', label: '发货单号', kind: 'text' },
        { key: 'goodsName', label: '货物或应税劳务、服务名称', kind: 'text', marked: true },
        { key: 'specModel', label: '规格型号', kind: 'text' },
        { key: 'unit', label: '单位', kind: 'text' },
        { key: 'quantity', label: '数量', kind: 'number', marked: true },
        { key: 'price', label: '单价', kind: 'money', decimals: Infinity, unit: '元', marked: true },
        {
          key: 'rate',
          label: '税率(%)',
          kind: 'number',
          unit: '%',
          marked: true,
          placeholder: '请输入税率',
          // A blank rate counts as 0 and passes.
          checks: ({ rate }) => [[Number(rate) <= maxRate, '税率不能超过13%']],
          // An entered 17 becomes 13, with a message that says why. An empty object leaves the
          // line as it is.
          fills: (_, { rate }) => {
            if (Number(rate) <= maxRate) return {}
            showToast('税率最大为13%')
            return { rate: maxRate }
          },
        },
        { label: '小计金额', value: subtotal, kind: 'money', unit: ' 元' },
        { key: 'remark', label: '备注', kind: 'text' },
      ],
    },
    {
      label: '合计金额：',
      // An empty or missing list hides the total, which couldn't be worked out without one.
      when: ({ detailList }) => detailList?.length,
      value: total,
      kind: 'money',
      unit: '元',
      tone: () => 'info',
    },
  ],
}
/**
 * Makes the row for one field of a line, so that each caller decides how a value is shown.
 */
type ReadLine = (label: string, key: keyof InvoiceLine) => Shown<InvoiceLine>
/** The contents for readers: `filed` shows a value of a line, and `money` writes a sum. */
export const contentsToRead = (filed: ReadLine, money: (amount: number) => string): Section<Invoicing> => ({
  title: '发票内容',
  none: '-',
  rows: [
    {
      key: 'detailList',
      kind: 'lines',
      // Lines are headed by their number, as in '第1项'.
      label: number => `第${number}项`,
      rows: [
        filed('合同编号', 'contractNo'),
        filed('合同名称', 'contractName'),
        filed('合同金额', 'contractAmount'),
        filed('已开发票金额', 'invoicedAmount'),
        filed('本次申请开票金额', 'applyInvoiceAmount'),
        filed('发票类别', 'invoiceCategory'),
        filed('发货单号', 'deliveryNoteNo'),
        filed('货物或应税劳务、服务名称', 'goodsName'),
        filed('规格型号', 'specModel'),
        filed('单位', 'unit'),
        filed('数量', 'quantity'),
        filed('单价', 'price'),
        filed('税率(%)', 'rate'),
        { label: '小计金额', value: line => money(subtotal(line)) },
        filed('备注', 'remark'),
      ],
    },
    {
      label: '合计金额',
      when: ({ detailList }) => detailList?.length,
      // Goes through the same `money` as the subtotals, so both are written alike.
      value: doc => money(total(doc)),
      tone: () => 'info',
    },
  ],
})

/**
 * Serves new applications, changes and copies; the parameters tell which.
 */
const form = '/pages/engineeringInvoicing/add'

/**
 * The actions here hold for the list; `detailActions` overrides two of them for the detail page.
 * The state 4 is set to null because applications don't have it, and it is then labelled as
 * unknown.
 */
export const invoicing: DocumentKind<Invoicing> = {
  name: '开票申请',
  flowType: 'otherInvoice',
  screens: { list: '/pages/engineeringInvoicing/index', form, detail: '/pages/engineeringInvoicing/detail' },
  requests: {
    list: 'GET datamanager/otherinvoice/list',
    detail: 'GET datamanager/otherinvoice/{id}',
    submit: 'POST datamanager/otherinvoice',
    update: 'PUT datamanager/otherinvoice',
    remove: 'DELETE datamanager/otherinvoice/{id}',
  },
  actions: {
    submit: { label: '提交审批' },
    draft: { needs: [] },
    withdraw: {
      question: '确定要撤回该记录吗？',
      async run({ id }) {
        // A withdrawal names the run of the approval flow and not the application, so that id has
        // to be looked up first.
        const processExecutionId = await executionOf('otherInvoice', id!)
        await get('datamanager/homePage/documentWithdraw', { processExecutionId })
      },
    },
    remove: { question: '确定要删除该记录吗？' },
    edit: { label: '修改' },
  },
  // It is taken back from the list alone.
  detailActions: { remove: { question: '确定要删除这条记录吗？' }, withdraw: { when: () => false } },
  statusKey: 'auditStatus',
  states: { 2: { is: 'rejected' }, 3: { is: 'approved' }, 4: null },
  read: readInvoicing,
  // An application without an id is sent with null, as is a missing programme. Drafts get the
  // status 0, submitted ones 1. In the lines, missing texts become '' and the three numbers pass
  // through `sum`, which makes an empty one 0; `readInvoicing` turns that back into a blank.
  write: (
    { id, reason, signId, deptId, programId, userId, taxIdentificationNo, address, phone, ...doc },
    { draft },
  ) => ({
    otherInvoice: {
      id: id || null,
      reason,
      signId,
      deptId,
      programId: programId || null,
      userId,
      taxIdentificationNo,
      address,
      phone,
      bankAccount: doc.bankAccount,
      remark: doc.remark,
      fileKey: doc.fileKey,
      auditStatus: draft ? 0 : 1,
    },
    // Lines are sent without ids, because those of a copy belong to another application.
    detailList: doc.detailList.map(line => ({
      ...Object.fromEntries(lineTexts.map(key => [key, String(line[key] ?? '')])),
      quantity: sum([line.quantity]),
      price: sum([line.price]),
      rate: sum([line.rate]),
    })),
  }),

  list: {
    heading: ({ reason }) => reason || '-',
    withoutStates: true,
    draftsInDetail: true,
    // The buttons stand on a card in the order of this array.
    buttonsOnCards: ({ edit, remove, withdraw }) => [
      {
        label: '再次发起',
        quiet: true,
        // Drafts, with the status 0, are left out. `Number` lets a status that arrives as text
        // match too.
        when: ({ auditStatus }) => [1, 2, 3].includes(Number(auditStatus)),
        // The id is passed as `copy` and not as `id`, so the form doesn't take it for a change to
        // this application.
        run: ({ id }) => open(form, { copy: id }),
      },
      edit,
      withdraw,
      remove,
    ],
    pageSize: 8,
    rows: [
      { label: '开票金额', value: 'invoiceMoney', kind: 'money', none: '-' },
      { label: '申请时间', value: 'createTime', kind: 'time', none: '-' },
      { label: '开票主体', value: 'signName', none: '-' },
      { label: '所属项目', value: 'programName', none: '-' },
      { label: '客户名称', value: 'companyName', none: '-' },
    ],
    filters: [
      { key: 'reason', label: '申请事由', kind: 'text' },
      {
        key: 'programId',
        label: '项目名称',
        kind: 'choice',
        placeholder: '请选择项目名称',
        options: programs,
      },
    ],
  },

  form: {
    // Only a saved application has an id.
    title: ({ id }) => (id ? '编辑开票' : '新增开票'),
    sections: [basics, files, contents],
  },
  progressTab: '审批流程',
  draftsHaveProgress: true,
  // The applicant reads the figures as they were entered.
  detail: [
    basics,
    files,
    contentsToRead(
      (label, value) => ({ label, value }),
      amount => amount.toFixed(2),
    ),
  ],
}

/** The form for a copy of an application. The files aren't copied. */
export const copyOf = (source: string): DocumentKind<Invoicing> => ({
  ...invoicing,
  form: {
    ...invoicing.form,
    title: '新增开票',
    async initial() {
      // Without an id, `write` sends null, and the copy doesn't overwrite its source. The status
      // is dropped because it describes the source. The ids of the lines are still in here; they
      // are left out when the copy is written.
      const { id, fileKey, auditStatus, ...copiedFields } = await loadDocument(invoicing, source)
      return copiedFields
    },
  },
})
