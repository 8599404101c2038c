/*
 * Describes two kinds of loan, personal and factory, as data for the generic document screens.
 * Both come out of loanOf, which combines one LoanType with the screens, requests, list, form and
 * detail that they share. The form and the detail take their sections from sectionsWith and differ
 * in the rows for payment type and amount. loanKind picks one of the two finished kinds from the
 * loanType parameter that the screen addresses carry.
 */
import { optionsFrom } from '@/api/lookups'
import { label, type Codes } from '@/common/codes'
import type { DocumentKind, Id, Row, Section, Shown } from '@/documents/shapes'
import { useSession } from '@/store/session'

/** An application for money that the company lends to an employee or to a factory. */
interface Loan {
  id?: Id
  signId: Id
  signName?: string
  purpose: string
  payType: Id
  loanMoney: Id
  receiveUnit: string
  receiveBank: string
  remark: string
  fileKey: string
  loanType?: Id
  auditStatus?: number
  /** The name of the borrower. */
  loanBy?: string
  /** The id of the loan's approval in the flow engine. */
  flowId?: Id
  createTime?: string
}

/**
 * This one code is a key of payTypes, the preselected type of a new loan and the value that makes
 * the bank details required, so these must change together.
 */
const wire = 3
const payTypes: Codes = { 1: '现金', 2: '支票', [wire]: '电汇' }
/** Shows how the loan is paid: by wire, if not said otherwise. */
export const payTypeRow: Shown<Pick<Loan, 'payType'>> = {
  label: '借款类型',
  // A payType of 2 reads 支票. If label finds no text for the code, the row falls back to 电汇.
  value: ({ payType }) => label(payTypes, payType) || payTypes[wire],
}
const limit = '单笔现金（支票）借款超过1万元，需经董事长审批。'

interface LoanType {
  type: 1 | 2
  name: string
  flowType: 'personLoan' | 'factoryLoan'
  payTypes: number[]
  rules: string[]
}
const personal: LoanType = {
  type: 1,
  name: '借款审批单',
  flowType: 'personLoan',
  payTypes: [1, 2, wire],
  rules: [
    '1、支票用途不清者，不予办理；',
    '2、支票开出十日内借用人必须到财务部门报销,前借款未清者，不予再借；',
    '3、支票仅限于北京市内使用；',
    '4、经办人取得支票后，需要妥善保管，不许折叠，不得磨损，一旦支票去失，及时与财务部门联系，并协助办理支票挂失手续。',
    `5、${limit}`,
  ],
}
/**
 * With wire as the sole entry, the radio row of the form has one option, whereas a personal loan
 * offers three.
 */
const forFactory: LoanType = {
  type: 2,
  name: '生产厂借款',
  flowType: 'factoryLoan',
  payTypes: [wire],
  rules: [limit],
}

const heading = '借款信息'
/**
 * Builds the sections that form and detail have in common. The caller hands in the two rows that
 * differ: the form passes rows with a key, to be edited, and the detail passes rows with a value,
 * to be read.
 */
const sectionsWith = (
  title: Section<Loan>['title'],
  payType: Row<Loan>,
  loanMoney: Row<Loan>,
): Section<Loan>[] => [
  {
    tab: heading,
    title,
    none: '',
    rows: [
      {
        key: 'signId',
        label: '公司主体',
        kind: 'choice',
        required: true,
        options: () => optionsFrom('system/dept/getCompanyList', 'deptId', 'deptName'),
        listTitle: '请选择公司主体',
        nameKey: 'signName',
      },
      { key: 'purpose', label: '借款用途', kind: 'text', required: true, max: 40 },
      payType,
      loanMoney,
      {
        key: 'receiveUnit',
        label: '收款人名称',
        kind: 'text',
        required: '请输入收款单位名称/个人姓名',
        placeholder: '请输入收款单位/个人名称',
        max: 40,
      },
      {
        key: 'receiveBank',
        label: '收款银行及账号',
        kind: 'text',
        // Number lets '3' match as well as 3. For cash (1) or a cheque (2) the account may stay
        // empty.
        required: ({ payType }) => Number(payType) === wire,
        marked: false,
        max: 50,
      },
    ],
  },
  {
    title: '备注',
    rows: [{ key: 'remark', kind: 'area', max: 200, placeholder: '请输入备注信息（非必填）' }],
  },
  {
    title: '附件',
    rows: [{ key: 'fileKey', kind: 'files', hint: ({ fileKey }) => (fileKey ? '' : '相关借款申请附件') }],
  },
]

/**
 * Turns one LoanType into a complete document kind. Its type number goes into the screen
 * addresses, the list filter and the written record, so all three agree on which kind of loan is
 * meant.
 */
const loanOf = ({ type, name, flowType, payTypes: allowedTypes, rules }: LoanType): DocumentKind<Loan> => ({
  name,
  flowType,
  screens: {
    list: `/pages/loan/personList?loanType=${type}`,
    form: `/pages/loan/detail?type=1&loanType=${type}`,
    detail: `/pages/loan/detail?type=2&loanType=${type}`,
  },
  requests: {
    list: 'GET datamanager/loan/list',
    detail: 'GET datamanager/loan/{id}',
    submit: 'POST datamanager/loan',
    update: 'PUT datamanager/loan',
    remove: 'DELETE datamanager/loan/{id}',
  },
  actions: {
    draft: { label: '暂 存', question: '确认暂存该借款申请？', done: '操作成功' },
    submit: { question: '确认提交该借款申请？', done: '操作成功' },
    withdraw: { question: '确认撤回该借款申请？' },
    remove: { question: '确认删除该借款记录？' },
  },
  statusKey: 'auditStatus',
  laterStates: { is: 'approved', label: '已付款' },
  // The server's statusStr is renamed to statusDesc, and the other fields pass through unchanged.
  read: ({ statusStr, ...loan }) => ({ ...loan, statusDesc: statusStr }),
  // The session is read inside the function, so the comparison uses the user at the time of the
  // call and not at module load.
  isOwn: ({ loanBy }) => loanBy === useSession().userInfo.nickName,
  // Names each field to send, so display data such as signName, loanBy and createTime stays
  // behind, and a new field must be added here to be saved. A draft is sent with auditStatus 0, a
  // submission with 1. A missing id or amount becomes an empty string.
  write: (doc, { draft }) => ({
    id: doc.id ?? '',
    signId: doc.signId,
    auditStatus: draft ? 0 : 1,
    loanMoney: String(doc.loanMoney ?? ''),
    payType: doc.payType,
    purpose: doc.purpose,
    receiveBank: doc.receiveBank,
    receiveUnit: doc.receiveUnit,
    remark: doc.remark,
    fileKey: doc.fileKey,
    loanType: type,
  }),

  list: {
    unsorted: true,
    pageSize: 20,
    endAfter: 0,
    initial: () => ({ loanType: type }),
    withoutStates: true,
    draftsInDetail: true,
    heading: 'purpose',
    rows: [
      { label: '借款金额', value: 'loanMoney', kind: 'money' },
      { label: '申请时间', value: 'createTime', kind: 'minute' },
    ],
  },

  form: {
    title: ({ id }) => (id ? '编辑借款' : '新增借款'),
    // The preselected type must be among the options. Both loan types allow wire, and a further
    // LoanType without it would need another start value.
    initial: () => ({ payType: wire }),
    sections: [
      ...sectionsWith(
        heading,
        {
          key: 'payType',
          label: '借款类型',
          kind: 'radio',
          required: true,
          options: allowedTypes.map(value => ({ value, label: label(payTypes, value) })),
        },
        { key: 'loanMoney', label: '借款金额', kind: 'money', required: true },
      ),
      { title: '说明', notes: rules },
    ],
  },
  detail: sectionsWith(({ auditStatus }) => (Number(auditStatus) ? '' : heading), payTypeRow, {
    label: '借款金额',
    value: 'loanMoney',
    kind: 'money',
  }),
  progressTab: '审核进度',
})

export const personLoan = loanOf(personal)
export const factoryLoan = loanOf(forFactory)
/**
 * The parameter is compared as text: '2' gives the factory loan, while '1', undefined or any other
 * value gives the personal one.
 */
export const loanKind = (loanType?: string) => (loanType === '2' ? factoryLoan : personLoan)
