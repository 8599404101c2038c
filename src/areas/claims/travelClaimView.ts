/*
 * Lays out a travel claim for the people who approve it. The basic rows, the payment status and
 * the amount payable come from `travelClaim`, so they match the claim's own detail, while the legs
 * are arranged more briefly here. Amounts that a function formats go through `yuan`; the others
 * leave it to the `money` kind.
 */
import { currency, type Amount } from '@/common/money'
import { isNone } from '@/components/fields/fields'
import type { Section, Shown } from '@/documents/shapes'
import { basicsToRead, payable, payment, type TravelClaim } from './travelClaim'
import type { Leg } from './travelCosts'

/**
 * Falls back to 0.00 where `currency` gives empty text, so the result is never empty and a `none`
 * text would have no effect on it.
 */
const yuan = (amount: Amount) => `${currency(amount) || '0.00'}元`
const cost = (
  label: string,
  key: 'seatMoney' | 'standardMoney' | 'roomMoney' | 'transportMoney',
): Shown<Leg> => ({
  label,
  value: leg => yuan(leg[key]),
})

/** What approvers read of a claim for the costs of a journey. */
export const travelClaimSections: Section<TravelClaim>[] = [
  { none: '-', rows: basicsToRead },
  {
    rows: [
      {
        key: 'details',
        kind: 'lines',
        // A missing date leaves its side blank.
        heading: ({ startDate, endDate }) => `${startDate ?? ''} 至 ${endDate ?? ''}`,
        rows: [
          {
            // Joins route and seat in one line, with brackets only if there is a seat class: 无锡 →
            // 南京（经济舱）.
            value: ({ startPlace, endPlace, seatType }) =>
              `${startPlace || '-'} → ${endPlace || '-'}${seatType ? `（${seatType}）` : ''}`,
          },
          cost('车船飞机费', 'seatMoney'),
          { label: '天数', value: ({ offDay }) => `${offDay || 0}天` },
          cost('出差补助', 'standardMoney'),
          cost('住宿费', 'roomMoney'),
          cost('交通费', 'transportMoney'),
          {
            // The category that the employee typed in serves as the label.
            label: ({ otherType }) => otherType || '其他费用',
            value: ({ otherMoney }) => yuan(otherMoney),
            // Either one is enough: a category without an amount still appears, with 0.00元.
            when: ({ otherType, otherMoney }) => otherType || Number(otherMoney),
          },
        ],
      },
    ],
  },
  {
    none: '-',
    rows: [
      { label: '合计金额', value: 'applyMoney', kind: 'money', unit: '元', none: '0.00元' },
      { label: '借款金额', value: 'offsetMoney', kind: 'money', unit: '元', none: '0.00元' },
      {
        label: '应付金额',
        value: doc => yuan(payable(doc)),
        tone: () => 'info',
      },
      { ...payment, kind: 'tag' as const },
      {
        label: '实付金额',
        value: ({ actualMoney }) => yuan(actualMoney),
        // Goes by the amount alone and doesn't look at the payment status, unlike the row in the
        // claim's detail.
        when: ({ actualMoney }) => !isNone(actualMoney) && actualMoney !== 0,
        tone: () => 'info',
      },
      { label: '领款人', value: 'receiver' },
      { label: '备注', value: 'remark', kind: 'block' },
    ],
  },
  {
    rows: [
      { label: '其他附件', value: 'fileKey', kind: 'files' },
      { label: '关联审批单', value: 'relationIds', kind: 'approvals' },
    ],
  },
]
