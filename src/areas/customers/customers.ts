/*
 * Describes the searchable list of customers, whose cards open the detail page and can be swiped
 * to edit or delete. Rows from the server pass through `request`, which gives them an `id`, before
 * the functions of the card see them. Pages and deletions address a customer by `userId`. The
 * number of units on a card opens a readonly sheet, whose lines lead on to the page or the form of
 * a unit.
 */
import { getRows, path, send } from '@/api/requests'
import { currency } from '@/common/money'
import { levelTag } from '@/business/credit/levels'
import type { Id, List } from '@/documents/shapes'
import { openSheet } from '@/documents/sheet'
import { open } from '@/host'

/**
 * A customer and its units share this shape, which is why `edit` works for both.
 */
interface Unit {
  userId: Id
  customerName: string
}
/** A customer that signs contracts, with the units that use the goods. */
interface Customer extends Unit {
  /**
   * Set by `request` below from `userId`.
   */
  id?: Id
  vroUserType?: string
  managerName?: string
  salesName?: string
  userName?: string
  lineCreditCapacitySurplus?: number
  customerLevel?: Id
  subUsers?: Unit[]
}

/**
 * One page serves both purposes: `edit` passes an id to it, and `add` names it without one.
 */
const form = '/pages/customer/addcustomer'
const edit = ({ userId }: Unit) => open(form, { id: userId })

/**
 * The units come with the customer's row, so the sheet needs no request. A customer without the
 * field gets an empty list.
 */
const showUnits = ({ subUsers = [] }: Customer) =>
  openSheet<{ subUsers: Unit[] }>({
    title: '使用单位',
    readonly: true,
    initial: () => ({ subUsers }),
    sections: [
      {
        rows: [
          {
            key: 'subUsers',
            kind: 'lines',
            heading: 'customerName',
            opens: {
              label: '查看详情',
              closesSheet: true,
              run: ({ userId }) => open('/pages/customer/detailsimple', { id: userId }),
            },
            rows: [],
            actions: [{ label: '编辑', closesSheet: true, run: edit }],
          },
        ],
      },
    ],
  })

export const customerList: List<Customer> = {
  search: { key: 'customerName', placeholder: '请输入客户名称' },
  heading: 'customerName',
  rows: [
    {
      label: '客户类型',
      value: 'vroUserType',
      // Any other type, and a missing one too, gets the tone 'bad'.
      tone: ({ vroUserType }) => (vroUserType === '合同主体' ? 'info' : 'bad'),
    },
    { label: '销售总监', value: 'managerName' },
    { label: '销售经理', value: 'salesName' },
    { label: '下单账号', value: 'userName', strong: true },
    {
      label: '信用吨数',
      value: ({ lineCreditCapacitySurplus }) => `${currency(lineCreditCapacitySurplus)}吨`,
      tone: () => 'info',
    },
    { label: '客户等级', value: ({ customerLevel }) => levelTag(customerLevel), kind: 'tag' },
    { label: '使用单位', value: ({ subUsers }) => subUsers?.length || undefined, open: showUnits },
  ],
  async request(query) {
    const { rows, total } = await getRows<Customer>('datamanager/customer/getUserListForAppByPage', query)
    // `id` comes after the spread, so it replaces an id that the server may have sent with the
    // row.
    return { rows: rows.map(row => ({ ...row, id: row.userId })), total }
  },
  pageSize: 10,
  unpaged: true,
  open: ({ userId }) => open('/pages/customer/detail', { id: userId }),
  add: form,
  swiped: [
    { label: '编辑', run: edit },
    {
      label: '删除',
      question: '确认删除该客户？',
      // Deletes by `userId`, the same key that the pages get.
      run: ({ userId }) => send(`DELETE ${path`datamanager/customer/${userId}`}`),
      done: '删除成功',
      danger: true,
    },
  ],
}
