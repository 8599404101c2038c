/*
 * Describes a receipt as one declarative document: its requests, states, list, entry form and
 * detail page. A record from the server passes through `read`, which flattens it into the fields
 * that the rows name, and what the form holds passes through `write`, which builds the body to
 * send. The form and the detail share the section that `moneyWith` builds and differ in the two
 * rows they hand to it. Drafting, withdrawing and removing are switched off by `never`, so
 * submitting is the one step that this kind leaves open.
 */
import { optionsFrom } from '@/api/lookups'
import { label, paymentMethods } from '@/common/codes'
import { isSame } from '@/common/options'
import { fileKind, filesIn } from '@/common/files'
import type { DocumentKind, Id, Row, Section, Shown } from '@/documents/shapes'
import { showToast } from '@/host'

/** A record of money that a customer has paid to one of the companies. */
export interface Receipt {
  id?: Id
  deptId: Id
  deptName?: string
  payUserId: Id
  payCompanyname?: string
  /** The name of the payer, in lists only. */
  companyname?: string
  paymentMethod: Id
  receiveMoney: Id
  receiveTime: string
  remark: string
  fileKey: string
  fileList?: object[]
  auditStatus?: number
  statusStr?: string
}

const path = 'datamanager/companyReceive'
/**
 * The labels are looked up by string codes, but the values are numbers, like the `paymentMethod:
 * 1` that a new form starts with.
 */
const methodOptions = ['1', '2', '3'].map(method => ({
  value: Number(method),
  label: label(paymentMethods, method),
}))
const never = () => false

/**
 * The form passes input rows for the method and the amount, and the detail passes rows that only
 * show them. A change to any other row here reaches both screens.
 */
const moneyWith = (method: Row<Receipt>, amount: Row<Receipt>): Section<Receipt> => ({
  tab: '收款单信息',
  // A new receipt has no `auditStatus`; `Number(undefined)` is NaN, which is falsy like 0, so the
  // title shows. With 1 or 2 it is empty.
  title: ({ auditStatus }) => (Number(auditStatus) ? '' : '收款信息'), // a submitted one has tabs
  none: '',
  rows: [
    {
      key: 'deptId',
      label: '收款组织',
      kind: 'choice',
      required: true,
      options: () => optionsFrom('system/dept/getCompanyList', 'deptId', 'deptName'),
      listTitle: '请选择收款组织',
      nameKey: 'deptName',
    },
    {
      key: 'payUserId',
      label: '客户名称',
      kind: 'choice',
      required: true,
      after: 'deptId',
      // The customers belong to the chosen organisation, whose `deptId` is sent as `signId`. Until
      // one is chosen the list is empty and no request is made. A failed request shows a toast and
      // is thrown again, so that it can't pass for an organisation without customers.
      options: async ({ deptId: signId }) =>
        signId
          ? optionsFrom('datamanager/customer/getListByContractSignId', 'id', 'companyname', {
              signId,
            }).catch(failure => {
              showToast('获取客户列表失败')
              throw failure
            })
          : [],
      listTitle: '请选择客户名称',
      nameKey: 'payCompanyname',
    },
    method,
    amount,
    { key: 'receiveTime', label: '收款时间', kind: 'date', required: true },
  ],
})
/** Shows the way of payment. Receipts from other systems may have one that the form doesn't offer. */
const methodRow: Shown<Receipt> = {
  label: '收款方式',
  value: ({ paymentMethod }) => label(paymentMethods, paymentMethod),
}
const remark: Section<Receipt> = {
  title: '备注',
  rows: [{ key: 'remark', kind: 'area', max: 200, placeholder: '请输入备注信息（非必填）' }],
}

/** The customer's proofs of payment: the pictures among them, or all other files. */
const proofs = ({ fileList, fileKey }: Receipt, isPicture: boolean) =>
  filesIn(fileList ?? fileKey).filter(({ name, url }) => (fileKind(name || url) === 'picture') === isPicture)

export const receipt: DocumentKind<Receipt> = {
  name: '收款单',
  flowType: 'companyReceive',
  screens: {
    list: '/pages/payment/payment',
    form: '/pages/payment/detail?type=1',
    detail: '/pages/payment/detail?type=2',
  },
  requests: {
    list: `GET ${path}/list`,
    detail: `GET ${path}/{id}`,
    submit: `POST ${path}/addReceiveMoney`,
    update: `PUT ${path}`,
    remove: `DELETE ${path}/{id}`,
  },
  actions: {
    submit: { label: '提 交', question: '确认提交该收款单？', done: '操作成功' },
    // A receipt is always submitted at once, and can't be changed later.
    draft: { when: never },
    withdraw: { when: never },
    remove: { when: never },
  },
  statusKey: 'auditStatus',
  states: {
    2: { label: '已确认' },
    3: { label: '不通过', closed: true },
    4: { is: 'review', label: '待确认', tone: 'info', closed: true },
  },
  // A record may be flat or hold its fields in `companyReceive`. The nested fields are spread
  // last, so they win over outer ones of the same name; spreading a missing one adds nothing. The
  // outer `statusStr` is taken out and comes back as `statusDesc` only when the outer
  // `auditStatus` is 1, the one submitted state without a label in `states`.
  read: ({ companyReceive, statusStr, ...row }) => ({
    ...row,
    ...companyReceive,
    statusDesc: isSame(row.auditStatus, 1) ? statusStr : undefined,
  }),
  // Names each field that is sent, so display fields such as `deptName` stay behind. The payer
  // goes out twice, as `payUserId` and `userId`, and so does the amount: 500 becomes
  // `receiveMoney: 500` and one detail line with the same 500. `auditStatus` is 1 whatever the
  // record held before.
  write: ({ id, deptId, payUserId, receiveMoney, paymentMethod, receiveTime, remark, fileKey }) => ({
    id: id ?? '',
    deptId,
    payUserId,
    userId: payUserId,
    auditStatus: 1,
    receiveMoney,
    receiveDetail: [{ receiveMoney }],
    paymentMethod,
    receiveTime,
    remark,
    fileKey,
  }),

  list: {
    unsorted: true,
    pageSize: 20,
    endAfter: 0,
    title: '收款单列表',
    // Uses the list's own payer name first, and the name that the form's choice fills in when that
    // one is missing or empty.
    heading: ({ companyname, payCompanyname }) => companyname || payCompanyname,
    rows: [
      methodRow,
      { label: '收款金额', value: 'receiveMoney', kind: 'money' },
      { label: '收款时间', value: 'receiveTime', kind: 'date' },
    ],
    filters: [{ key: 'customerName', label: '客户名称', kind: 'text' }],
    withoutStates: true,
    empty: '暂无收款记录',
  },

  form: {
    title: ({ id }) => (id ? '编辑收款单' : '新增收款单'),
    initial: () => ({ paymentMethod: 1 }),
    sections: [
      moneyWith(
        { key: 'paymentMethod', label: '收款方式', kind: 'radio', required: true, options: methodOptions },
        { key: 'receiveMoney', label: '收款金额', kind: 'money', required: true },
      ),
      {
        title: '收款附件',
        rows: [
          {
            key: 'fileKey',
            kind: 'files',
            required: '请上传收款附件',
            // The hint goes away as soon as `fileKey` holds something.
            hint: ({ fileKey }) => (fileKey ? '' : '(必须上传客户付款截图)'),
          },
        ],
      },
      remark,
      {
        title: '提示',
        notes: ['1、提交后无法修改，请确认好再提交;', '2、提交后由销售总监确认后增加客户的信用量;'],
      },
    ],
  },
  progressTab: '审核进度',
  detail: [
    moneyWith(methodRow, { label: '收款金额', value: 'receiveMoney', kind: 'money' }),
    {
      title: '收款附件',
      rows: [
        { value: doc => proofs(doc, true), kind: 'pictures' },
        { value: doc => proofs(doc, false), kind: 'files' },
      ],
    },
    remark,
  ],
}
