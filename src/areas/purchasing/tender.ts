/*
 * Describes three steps of a tender as data: how the pages of each are loaded and which sections
 * show them. Each `request` takes the requisition, asks the server and answers named pages, and
 * the sections then read their values from the `doc` of a page. An empty array means that the step
 * has nothing to show. `lineTotal` works out the price of one line of goods in an award.
 */
import { get, getList, path } from '@/api/requests'
import { formatDate } from '@/common/format'
import { groupBy } from '@/common/groups'
import { currency, multiply, sum } from '@/common/money'
import { settings } from '@/common/settings'
import type { Section } from '@/documents/shapes'
import { checkReplaceName, descriptionOf, type Goods } from './goods'
import type { Requisition } from './requisition'

// The steps of a requisition's tender. The purchasing department enters them in another system.

interface TenderStep<Doc> {
  /** Loads the pages of the step, such as one for each winner. */
  request: (doc: Requisition) => Promise<{ name: string; doc: Doc }[]>
  /** The step never changes, so it is loaded only once. */
  once?: boolean
  sections: Section<Doc>[]
  /** The text if nothing has come. By default none. */
  empty?: string
}
/**
 * Asks for up to 10000 rows in a single page, as nothing here asks for a second one.
 */
const onePage = { pageNum: 1, pageSize: 10000 }

interface Invite {
  batchId: number
  supplierName: string
  inviteTime: string
  content: string
  storageList?: unknown
}
const technology: TenderStep<{ invites: Invite[] }> = {
  async request({ applyNo }) {
    const query = { ...onePage, applyNo }
    const rows = await getList<Invite>('datamanager/supplierInvite/getTechnologyInviteList', query)
    // Each round becomes a page. Invites with the batch ids 1, 1 and 2 give 第1轮 with two invites
    // and 第2轮 with one.
    return groupBy(rows, ({ batchId }) => `第${batchId}轮`).map(({ name, items }) => ({
      name,
      doc: { invites: items },
    }))
  },
  empty: '暂无技术澄清',
  sections: [
    {
      rows: [
        {
          key: 'invites',
          kind: 'lines',
          heading: 'supplierName',
          aside: ({ inviteTime }) => formatDate(inviteTime, 'YYYY-MM-DD HH:mm'),
          rows: [
            { value: 'content', kind: 'block' },
            { value: 'storageList', kind: 'files' },
          ],
        },
      ],
    },
  ],
}

type Suppliers = { supplierName: string }[] | undefined
interface Evaluation {
  notSelectSupplierList: Suppliers
  notSelectReason: string
  passSupplierList: Suppliers
  passReason: string
  sortFlag: number | string
}
/**
 * Puts each name on a line of its own. A missing list counts as one without suppliers, so callers
 * need no check.
 */
const names = (suppliers: Suppliers) => (suppliers ?? []).map(({ supplierName }) => supplierName).join('\n')
const evaluation: TenderStep<Evaluation> = {
  async request({ applyNo }) {
    const newest = await get<Evaluation>('datamanager/technology/getLastTechnologyInfo', { applyNo })
    const { notSelectSupplierList, notSelectReason, passSupplierList, passReason } = newest
    // The record can arrive with nothing filled in. One text out of these four is enough for a
    // page, for example a reason without suppliers; `sortFlag` alone is not.
    const texts = [names(notSelectSupplierList), notSelectReason, names(passSupplierList), passReason]
    return texts.some(Boolean) ? [{ name: '', doc: newest }] : []
  },
  sections: [
    {
      title: '不合格供应商',
      rows: [
        { value: doc => names(doc.notSelectSupplierList) },
        { label: '不合格原因', value: 'notSelectReason', kind: 'block' },
      ],
    },
    {
      title: '合格供应商',
      // The flag may be a string, and the string "0" is truthy, so it has to become a number
      // before the test.
      tag: ({ sortFlag }) => (Number(sortFlag) ? { label: '有排序', tone: 'info' } : undefined),
      rows: [
        { value: doc => names(doc.passSupplierList) },
        { label: '合格原因', value: 'passReason', kind: 'block' },
      ],
    },
  ],
}

/**
 * The result for one winner. `isOnly` isn't part of the reply: `request` adds it from the number
 * of awards.
 */
interface Award {
  supplierName: string
  /** There is only one winner, not several for different parts. */
  isOnly: boolean
  inviteMoney: number
  storages?: unknown
  payContent: string
  resultReason: string
  goodsList: Goods[]
  supplierInviteFiles?: unknown
}

/** The total of a line. Its price may be the sum of several fields; an existing `totalPrice` isn't one of them. */
export function lineTotal(line: Goods): string {
  // Picks the prices by their keys, so a new price field counts without a change here. Empty and 0
  // prices drop out. With an amount of 3, a `price` of 2.5, a `freightPrice` of 0.5 and a
  // `totalPrice` of 7, the sum is 3 and the total 9; the 7 is ignored.
  const prices = Object.entries(line).flatMap(([key, value]: [string, unknown]) =>
    /[pP]rice/.test(key) && !key.includes('totalPrice') && value ? [value as string] : [],
  )
  // A missing amount, or a text that is no number, would turn the total into NaN. The line then
  // counts as 0.
  const areNumbers = [line.amount, ...prices].every(value => Number.isFinite(Number(value)))
  return currency(areNumbers ? multiply(line.amount, sum(prices)) : 0)
}

const award: TenderStep<Award> = {
  async request({ inviteNo = '', programId, productCategoryId, applyCategoryId }) {
    const isReplaceName = checkReplaceName(programId, productCategoryId)
    const awards = await getList<Award>(path`datamanager/inviteResult/${inviteNo}`, { isReplaceName })
    // The category may be a number, and the comparison is strict, so it becomes a string first.
    // Purchases of this category show no goods, even if the reply has some.
    const isFile = String(applyCategoryId) === settings.filePurchase
    // A single award sets `isOnly`, which gives the supplier a row of its own. With two or more
    // that row is left out, and the start of the supplier's name serves as the name of the page.
    return awards.map(winner => ({
      name: (winner.supplierName ?? '').slice(0, 4),
      doc: { ...winner, goodsList: isFile ? [] : (winner.goodsList ?? []), isOnly: awards.length === 1 },
    }))
  },
  once: true,
  sections: [
    {
      rows: [
        { label: '中标供应商', value: 'supplierName', when: ({ isOnly }) => isOnly },
        { label: '中标金额', value: 'inviteMoney', kind: 'money', unit: '元', none: '0.00元' },
        { label: '中标文件', value: 'storages', kind: 'files' },
        { label: '付款方式', value: 'payContent', kind: 'block', none: '' },
        { label: '综合中标评价', value: 'resultReason', kind: 'block', none: '' },
      ],
    },
    {
      title: '中标明细',
      rows: [
        {
          key: 'goodsList',
          kind: 'lines',
          heading: 'productName',
          // An amount of 5 and the unit 吨 give "5吨". If one is missing, only the other shows, not
          // the word "undefined".
          tag: ({ amount, unit }) => ({ label: `${amount ?? ''}${unit ?? ''}` }),
          rows: [{ value: descriptionOf }, { value: lineTotal, unit: '元' }],
        },
        { value: 'supplierInviteFiles', kind: 'files' },
      ],
    },
  ],
}

export const tenderSteps = { technology, evaluation, award }
