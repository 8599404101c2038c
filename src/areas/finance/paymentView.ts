/*
 * Lays out a payment for its approvers, who may have several contracts to decide on at once. The
 * record is loaded by id, and its settlementList supplies one group of rows per contract, with the
 * total of the requested amounts below. The money function builds the amount rows of such a line,
 * and shareOf decides whether a percentage of the contract's payable sum follows the figure.
 */
import { get } from '@/api/requests'
import type { Amount } from '@/common/money'
import { currency, numberToChinese, sum } from '@/common/money'
import type { ApprovalView, Id, Shown } from '@/documents/shapes'
import { openContractFiles } from './contractFiles'
import { share } from './paymentFigures'

/** The requested payment for one contract, with the sums of that contract. */
interface SettlementLine {
  contractId: Id
  contractTypeId?: Id
  contractName: string
  contractNo: string
  payType: string
  receiveDraft?: Id
  /** The part that is paid by a bill of exchange. */
  payMoney?: Amount
  contractMoney?: Amount
  changeApplyMoney?: Amount
  actualPayableSum?: Amount
  paidAmount?: Amount
  settlementMoney?: Amount
  applyMoney?: Amount
}
interface SettlementPayment {
  programName?: string
  signName: string
  deptName: string
  accountName: string
  blankName: string
  accountCode: string
  expectDate: string
  remarks?: string
  applyFile?: object[]
  submitAuditUser: string
  settlementList?: SettlementLine[]
}

/** An amount in figures, with the capitals on a second line. */
const inBoth = (amount: Amount, after = '') =>
  [currency(amount) + after, numberToChinese(amount)].filter(Boolean).join('\n')
/**
 * Gives an empty text if either number is 0, missing or not numeric. Calling share directly would
 * give '0.00' for an amount of 0, and the row would then show a pointless percentage.
 */
const shareOf = (amount: Amount, { actualPayableSum }: SettlementLine) =>
  Number(amount) && Number(actualPayableSum) ? share(amount, actualPayableSum) : ''
const money = (
  label: string,
  key:
    | 'contractMoney'
    | 'changeApplyMoney'
    | 'actualPayableSum'
    | 'paidAmount'
    | 'settlementMoney'
    | 'applyMoney',
  withShare = false,
): Shown<SettlementLine> => ({
  label,
  // With applyMoney 30 and actualPayableSum 100, the first line reads 30.00 (30.00%) and the
  // capitals follow below. Without a share, the figure stands alone.
  value(line) {
    const percent = withShare && shareOf(line[key], line)
    return inBoth(line[key], percent ? ` (${percent}%)` : '')
  },
  // Only the amount to decide on stands out.
  tone: () => (key === 'applyMoney' ? 'info' : undefined),
})

export const paymentView: ApprovalView<SettlementPayment> = {
  heading: 'accountName',
  fromTask: ['programName', 'signName', 'deptName', 'submitAuditUser'],
  load: (_, id) => get('datamanager/settlement/getByIdWithChild', { id }),
  sections: [
    {
      none: '',
      rows: [
        {
          label: '项目名称',
          value: 'programName',
          // The first line decides for the whole payment. With no lines, Number gives NaN and the
          // project row is left out.
          when: ({ settlementList }) => Number(settlementList?.[0]?.contractTypeId) === 1,
        },
        { label: '付款单位', value: 'signName' },
        { label: '需求部门', value: 'deptName' },
        { label: '收款单位', value: 'accountName' },
        { label: '开户银行', value: 'blankName' },
        { label: '账号', value: 'accountCode' },
        {
          key: 'settlementList',
          kind: 'lines',
          rows: [
            { label: '合同名称', value: 'contractName' },
            {
              label: '合同编号',
              value: 'contractNo',
              open: ({ contractId }) => openContractFiles(contractId),
            },
            {
              label: '付款内容',
              // The percentage needs a payable sum to divide by. Requesting 30 of 100 gives
              // 合同30.00% followed by the payType; with a sum of 0 or none, the payType stands
              // alone.
              value: line =>
                Number(line.actualPayableSum)
                  ? `合同${share(line.applyMoney, line.actualPayableSum)}%${line.payType ?? ''}`
                  : line.payType,
            },
            {
              label: '付款方式',
              // Compared as text, so that 0 and '0' both mean wire only.
              value: ({ receiveDraft }) => (String(receiveDraft) === '0' ? '仅支持电汇' : '可支付汇票'),
            },
            { label: '汇票金额', value: ({ payMoney }) => numberToChinese(payMoney) },
            money('合同金额', 'contractMoney'),
            money('变更金额', 'changeApplyMoney'),
            money('实际应付款总金额', 'actualPayableSum'),
            money('已付款金额', 'paidAmount', true),
            money('累计结算金额', 'settlementMoney', true),
            money('本次申请付款金额', 'applyMoney', true),
          ],
        },
        {
          label: '总申请付款金额',
          when: ({ settlementList }) => settlementList?.length,
          // The total is added up here from the lines shown above, so two requests of 100 and 200
          // give 300. The default covers a record without a list.
          value: ({ settlementList = [] }) => inBoth(sum(settlementList.map(({ applyMoney }) => applyMoney))),
          tone: () => 'info',
        },
        { label: '期望付款日期', value: 'expectDate' },
        { label: '申请备注', value: 'remarks', when: ({ remarks }) => remarks },
        { label: '请款附件', value: 'applyFile', kind: 'files', when: ({ applyFile }) => applyFile?.length },
        { label: '经办人', value: 'submitAuditUser' },
      ],
    },
  ],
}
