/*
 * Lays out the approval task of a loan as a single section, headed by the purpose. The rows read
 * the task's variables by name, except for payTypeRow, which is shared with the loan's own detail
 * screen.
 */
import type { ApprovalView } from '@/documents/shapes'
import { payTypeRow } from './loan'

/** The variables of the approval task for a loan. */
interface LoanApplication {
  loanBy: string
  signName: string
  deptName: string
  purpose: string
  payType: number | string
  loanMoney: number | string
  receiveUnit: string
  receiveBank: string
  remark: string
  fileList: unknown
}

/**
 * The payType row fits here because it reads nothing but payType. The amount has two rows from the
 * same loanMoney, one in figures and one in capitals.
 */
export const loanView: ApprovalView<LoanApplication> = {
  heading: 'purpose',
  sections: [
    {
      rows: [
        { label: '申请人', value: 'loanBy', none: '' },
        { label: '公司主体', value: 'signName', none: '' },
        { label: '所在部门', value: 'deptName', none: '' },
        { label: '借款用途', value: 'purpose', none: '' },
        payTypeRow,
        {
          label: '借款金额',
          value: 'loanMoney',
          kind: 'money',
          none: '0.00',
          tone: () => 'info',
        },
        { label: '借款金额(大写)', value: 'loanMoney', kind: 'capitals', none: '' },
        { label: '收款人名称', value: 'receiveUnit', none: '' },
        { label: '收款银行及名称', value: 'receiveBank', none: '' },
        { label: '申请备注', value: 'remark' },
        { label: '其他附件', value: 'fileList', kind: 'files' },
      ],
    },
  ],
}
