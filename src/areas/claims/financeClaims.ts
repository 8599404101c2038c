/*
 * Adapts the expense claim for finance: it spreads `expenseClaim` and replaces the list, the
 * detail, the states and the list's request. In the list, a claim of status 5 can be opened for
 * payment, and one of status 6 can be sent to accounting. `pushedClaims` links that sending with
 * the buttons: it hides the button of a claim just sent, until the server's payment number does
 * so. The set is held in memory and starts empty with each start of the app.
 */
import { reactive } from 'vue'
import { getRows, path, send } from '@/api/requests'
import { currency } from '@/common/money'
import { isSame } from '@/common/options'
import { tagOf } from '@/documents/kind'
import type { DocumentKind, Id, Lines } from '@/documents/shapes'
import { open, showToast, unlessLeft } from '@/host'
import { expenseClaim, payeeOf, projectsOf, type ExpenseClaim } from './expenseClaim'

/** The states in finance's filter, which have names of their own. */
const states = ['全部', '暂存', '待审核', '通过', '拒绝', '撤回', '待付款', '已付款'].map((label, place) => ({
  value: place ? String(place - 1) : '',
  label,
}))

/**
 * `kingdeePaymentNo` tells that accounting already has the claim. `programName` is preferred to
 * the names that `projectsOf` finds.
 */
type Claim = ExpenseClaim & { kingdeePaymentNo?: string; programName?: string }

/**
 * Loads the claim's invoices and opens those that have a file in the preview. When none can be
 * shown, the message tells whether there were no invoices at all or just none with a file.
 */
async function viewInvoices({ id }: Claim) {
  const invoices = getRows<{ attachmentKey?: string }>(path`datamanager/reimbursement/invoices/${id!}`)
  // The handler is attached on the side and only shows the message. The promise itself goes on to
  // `unlessLeft` unchanged, so a failure reaches that call as well.
  invoices.catch(() => showToast('获取发票列表失败'))
  const reply = await unlessLeft(invoices)
  if (!reply) return
  // An invoice without a key gives an empty list, which `flatMap` drops: keys a, none and b leave
  // a and b, later joined as "a,b".
  const files = reply.rows.flatMap(({ attachmentKey }) => attachmentKey || [])
  if (files.length) void open('/pages/preview/preview', { files: files.join() })
  else showToast(reply.rows.length ? '没有可预览的发票' : '未找到发票信息')
}

/** The claims that this phone has just sent to accounting. The server may add their payment number later. */
const pushedClaims = reactive(new Set<Id>())
/**
 * The id is noted only after the sending has succeeded. If it throws, the set stays as it was and
 * the button remains for another try.
 */
async function push({ id }: Claim) {
  await send('POST datamanager/kingdee/push', { dataID: id, formId: 'AP_PAYBILL', type: 'FKDLX04_SYS' })
  pushedClaims.add(id!)
}

const invoicedLines: Lines<Claim> = {
  key: 'details',
  kind: 'lines',
  heading: ({ expenseCategory }) => expenseCategory || '-',
  // Unlike in the form, the amount is tagged even when it is 0.
  tag: ({ invoiceAmount }) => ({ label: `¥ ${currency(invoiceAmount)}`, tone: 'plain' }),
  none: '-',
  rows: [
    { label: '事项说明', value: 'remark' },
    { label: '发票数量', value: ({ amount }) => Number(amount) || 0, unit: ' 张' },
  ],
}

/** The expense claims of all employees, which finance pays and sends to accounting. */
export const financeClaims: DocumentKind<Claim> = {
  ...expenseClaim,
  screens: { ...expenseClaim.screens, list: '/pages/cost/index', detail: '/pages/cost/info' },
  requests: { ...expenseClaim.requests, list: 'GET datamanager/reimbursement/list?code=1' },
  states: {
    1: { label: '审核中' },
    4: { is: 'rejected', label: '已撤回', tone: 'plain' }, // who had decided shows as after a refusal
    5: { is: 'approved', label: '待付款', tone: 'wait' },
    6: { is: 'approved', label: '已付款' },
  },
  laterStates: { is: 'approved', label: '未知状态', tone: 'plain' },
  // The list holds the claims of all employees, so none is treated as the user's own.
  isOwn: () => false,
  // Without an `auditUser` the cards only say 审核中, not who decides now.
  read: async reply => ({ ...(await expenseClaim.read!(reply)), auditUser: undefined }),
  progressTab: undefined,
  draftsHaveProgress: false,
  oldestStepFirst: true,

  list: {
    title: '费用报销',
    heading: 'title',
    add: undefined,
    filters: [
      { key: 'title', label: '报销标题', kind: 'text' },
      { key: 'nickName', label: '提交人', kind: 'text' },
      { key: 'status', label: '状态筛选', kind: 'radio', options: states },
      { key: 'approvedTime', label: '审批完成时间', kind: 'date' },
    ],
    withoutStates: true,
    pageSize: 8,
    aside: 'createTime',
    tag: () => undefined, // it stands below
    rows: [{ value: claim => tagOf(financeClaims, claim), kind: 'tag' }],
    swiped: [
      {
        label: '付款',
        // Status 5 is the one waiting for payment.
        when: ({ status }) => isSame(status, 5),
        // Opens the claim's detail and changes nothing by itself.
        run: ({ id }) => open('/pages/cost/info', { id }),
      },
      {
        label: '推送至金蝶',
        // Three conditions keep a claim from being sent twice: it is paid, the server has no
        // payment number for it, and it wasn't sent since the app started. As the set is reactive,
        // the button can go right after `push`, without loading the list again.
        when: ({ id, status, kingdeePaymentNo }) =>
          isSame(status, 6) && !kingdeePaymentNo && !pushedClaims.has(id!),
        questionTitle: '确认推送',
        question: '确认推送至金蝶吗？',
        waiting: '推送中...',
        run: push,
        done: '推送成功',
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '-',
      rows: [
        { label: '报销单号', value: 'reimbursementNo' },
        { label: '创建时间', value: 'createTime', kind: 'time' },
        { label: '报销标题', value: 'title' },
        { label: '提交人', value: 'nickName' },
        { label: '报销单位', value: 'companyName' },
        {
          label: '项目名称',
          // The name in the reply comes first; `projectsOf` is asked only when it is empty or
          // missing.
          value: claim => claim.programName || projectsOf(claim),
          // The project shows only for type 1, the claims for business trips.
          when: ({ type }) => isSame(type, 1),
        },
      ],
    },
    {
      title: '金额信息',
      none: '¥ 0.00',
      rows: [
        { label: '合计金额', value: 'totalInvoiceAmount', kind: 'money', unit: '¥ ' },
        { label: '借款金额', value: 'repayLoanAmount', kind: 'money', unit: '¥ ' },
        { label: '应付金额', value: 'requestedAmount', kind: 'money', unit: '¥ ', tone: () => 'info' },
        { label: '收款单位', value: payeeOf, none: '-' },
        {
          label: '实际支付金额',
          value: 'actualPaidAmount',
          kind: 'money',
          unit: '¥ ',
          // A missing or zero amount hides the row, whereas the other amounts in this section show
          // ¥ 0.00.
          when: ({ actualPaidAmount }) => Number(actualPaidAmount),
        },
      ],
    },
    { title: '关联审批单', rows: [{ value: 'approvalNos', kind: 'approvals' }] },
    {
      title: '报销明细',
      open: viewInvoices,
      rows: [invoicedLines],
    },
    { title: '附件信息', rows: [{ value: 'fileKeys', kind: 'files' }] },
    { title: '备注信息', rows: [{ value: 'remark', kind: 'block' }] },
  ],
}
