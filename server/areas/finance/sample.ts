import { type Sample, laySamples } from '../../samples'

const loan = (loanType: 1 | 2, purpose: string, loanMoney: string, receiveUnit: string) => ({
  loanType,
  signId: 101,
  purpose,
  payType: 3,
  loanMoney,
  receiveUnit,
  receiveBank: '中国建设银行宜兴支行 6217 0012 3456 7890',
  remark: '',
  fileKey: '',
})

const samples: Sample[] = [
  {
    isDraft: true,
    flowType: 'personLoan',
    by: '林晓',
    filed: [4, '09:48'],
    fields: loan(1, '年会场地定金', '12000', '林晓'),
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [3, '10:05'],
    fields: loan(1, '春季团建活动备用金', '8600.5', '林晓'),
  },
  {
    flowType: 'personLoan',
    by: '王伟',
    filed: [2, '14:20'],
    fields: loan(1, '华北区客户拜访差旅备用金', '15000', '王伟'),
    moves: [['郑华', 'pass', '同意，行程已确认']],
  },
  {
    flowType: 'personLoan',
    by: '吴刚',
    filed: [3, '08:40'],
    fields: { ...loan(2, '三号反应釜紧急维修', '48000', '宜兴恒力机械厂'), signId: 102 },
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [5, '09:30'],
    fields: loan(1, '办公区绿植更换预付款', '3200', '绿源园艺'),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass', '已核对报价，同意'],
    ],
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [45, '09:20'],
    fields: loan(1, '会议物料采购', '2350.8', '林晓'),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
]

export const layFinance = () => laySamples(samples)
