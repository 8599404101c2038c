import { get, send } from '@/api/requests'
import { contractTypes, label, settlementTypes } from '@/common/codes'
import { filesIn, type FileReference } from '@/common/files'
import { currency } from '@/common/money'
import { isSame } from '@/common/options'
import { formatPaymentPlan, type PaymentTerms } from '@/common/paymentPlan'
import { mustExist } from '@/common/request'
import type { Id, Page, Row, Shown } from '@/documents/shapes'
import { openFile } from '@/composables/openFile'
import { cancel, openSheet } from '@/documents/sheet'
import { showToast } from '@/host'
import { showContractFiles } from '../contractFiles'
import { levelTag } from './levels'

/** The credit of a customer, with the payment terms of its latest contract. */
export interface Credit extends PaymentTerms {
  userId: Id
  userName: string
  /** The using unit that gets the goods, unless the customer itself gets them. */
  subUserId?: Id
  subUserName?: string
  creditLevel?: Id
  /** Tons a month. `basicType` is 1 if they are handled like those of a framework contract. */
  monthUsage?: Id
  basicType?: Id | null
  noBackQuantity?: Id
  nextApprover?: string
  contractNo?: string
  contractType?: Id
  contractFiles?: FileReference[]
}

const tons = (value: unknown) => `${currency(value as Id)}吨`

const filesOf = ({ contractFiles }: Credit) =>
  filesIn(contractFiles).map(file => ({ ...file, name: file.name || '合同附件' }))

/** Opens the only file of the latest contract, or a list of its files. */
function openContract(credit: Credit) {
  const [first, ...others] = filesOf(credit)
  if (!first) return showToast('暂无合同文件')
  if (!others.length) return openFile(first)
  return showContractFiles(() => filesOf(credit), { viewed: false })
}

/** Shown to people who ask for more credit, and to those who decide on it. */
export const paymentRows: Shown<Credit>[] = [
  { label: '付款周期', value: ({ settlementType }) => label(settlementTypes, settlementType) },
  { label: '付款计划', value: formatPaymentPlan, none: '', when: ({ contractNo }) => contractNo },
]
export const unpaidTons: Shown<Credit> = {
  label: '截止目前未回款吨数',
  value: ({ noBackQuantity }) => tons(noBackQuantity),
  when: ({ noBackQuantity }) => Number(noBackQuantity),
}

const creditRows: Row<Credit>[] = [
  {
    label: '最新合同',
    value: 'contractNo',
    tone: credit => (filesOf(credit).length ? 'info' : 'plain'),
    open: openContract,
  },
  {
    label: '合同类型',
    value: ({ contractType }) => label(contractTypes, contractType),
    when: ({ contractNo }) => contractNo,
  },
  ...paymentRows,
  {
    label: '月使用量',
    value: ({ monthUsage }) => tons(monthUsage),
    when: ({ basicType }) => isSame(basicType, 1),
  },
  unpaidTons,
  {
    label: '当前信用等级',
    value: ({ creditLevel }) => levelTag(creditLevel),
    kind: 'tag',
    none: '-',
  },
]

/** Powder (1) has KVT in its name. All other products are granules (2). */
export const productTypeOf = (productName: string) => (productName.includes('KVT') ? 1 : 2)

interface Goods {
  /** The customer or using unit that gets the goods. */
  userId: Id
  productId: Id
  productName: string
}

/**
 * Explains why the customer's credit isn't enough for an order, and offers two requests for more:
 * `openSheet(creditShortage({ userId, … }))`.
 */
export function creditShortage(goods: Goods): Page<Credit> {
  const { userId, productId, productName } = goods
  const productType = productTypeOf(productName)
  return {
    title: '信用量不足无法下单',
    readonly: true,
    async initial() {
      const query = { userId, productId, productType }
      return mustExist(await get<Credit>('datamanager/salesorder/getUserCreditInfo', query))
    },
    sections: [{ rows: creditRows }],
    actions: [
      {
        label: '调整月使用量',
        when: ({ basicType }) => Number(basicType ?? 1) === 1,
        quiet: true,
        closesSheet: true,
        run: credit => openSheet(creditRequest(credit, goods, 1)),
      },
      {
        label: '申请信用量',
        closesSheet: true,
        run: credit => openSheet(creditRequest(credit, goods, 0)),
      },
    ],
  }
}

interface Request extends Credit {
  /** The tons to add for a limited time, or the new monthly usage. */
  quantity: Id
  remark: string
}

/** The texts and rules of the two requests: more tons for a limited time (0), or a new monthly usage (1). */
const requests = [
  {
    title: '申请增加信用量',
    usage: '月使用量',
    quantityLabel: '临时增加信用量',
    required: '请输入增加信用量',
    reason: '申请原因',
    check: (quantity: number, usage: number) => quantity <= (usage || Infinity),
    refusal: '临时增加信用量不能大于月使用量',
  },
  {
    title: '申请调整月使用量',
    usage: '原月使用量',
    quantityLabel: '月使用量',
    required: '请输入月使用量',
    reason: '调整原因',
    check: (quantity: number, usage: number) => quantity > usage,
    refusal: '月使用量需大于原月使用量',
  },
]

function creditRequest(credit: Credit, { productName }: Goods, editType: 0 | 1): Page<Request> {
  const { title, usage, quantityLabel, required, reason, check, refusal } = requests[editType]!
  const { userName, subUserName } = credit
  return {
    title,
    about: `${subUserName || userName} ${productName}`,
    initial: () => credit,
    sections: [
      {
        rows: [
          { label: '客户名称', value: 'userName' },
          { label: '使用单位', value: 'subUserName' },
          { label: usage, value: 'monthUsage', kind: 'money', unit: '吨' },
          {
            key: 'quantity',
            label: quantityLabel,
            kind: 'number',
            unit: '吨',
            required,
            placeholder: '请输入',
            checks: ({ quantity, monthUsage }) => [
              [Number(quantity) > 0, required],
              [check(Number(quantity), Number(monthUsage ?? 0)), refusal],
            ],
          },
          {
            key: 'remark',
            label: reason,
            kind: 'area',
            max: 200,
            placeholder: `请详细说明${reason}`,
            required: `请填写${reason}`,
            hint: !editType && credit.nextApprover ? `提交后由${credit.nextApprover}审批` : undefined,
          },
        ],
      },
    ],
    actions: [
      cancel,
      {
        label: '立即提交',
        run: ({ creditLevel, userId, subUserId, monthUsage, quantity, remark }) =>
          send('POST datamanager/userAccountExpand/addAudit', {
            ...{ creditLevel, userId, subUserId, monthUsage, quantity: Number(quantity), remark },
            ...{ productType: productTypeOf(productName), editType, auditStatus: 1 },
          }),
        done: '申请已提交',
      },
    ],
  }
}
