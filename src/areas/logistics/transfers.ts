/*
 * Defines two forms that move goods into the store and out to a customer. They share the product
 * list, the field for bags and the way to recognise a sent order after a lost reply. Moving out
 * also depends on credit: choosing a customer or product fills it through withCredit, and isShort
 * then decides whether the user can submit or is offered a credit request instead.
 */
import { optionsFrom } from '@/api/lookups'
import { send } from '@/api/requests'
import { multiply } from '@/common/money'
import { creditShortage } from '@/business/credit/creditRequest'
import { openSheet } from '@/documents/sheet'
import type { Field, Id, Page } from '@/documents/shapes'
import type { Credit } from './orderRules'
import { foundAmongOrders, tonsField } from './orders'
import { addressChoice, creditOf, products } from './receivers'

// Transfers of goods into the company's store, and out of it to a customer.

interface Transfer {
  productId: Id
  productName: string
  packageNum: Id
  remark: string
}
const notes = ['提交后在订单模块中查看发货数据']

/** A bag holds 0.8 t. */
const tonsIn = (packages: Id) => multiply(packages, 0.8)

/**
 * Reads nothing but packageNum, which is why transferOut can reuse it with a cast.
 */
const packages: Field<Transfer> = {
  key: 'packageNum',
  label: '包数',
  kind: 'number',
  decimals: 0,
  required: '请输入包数',
  // Being filled in isn't enough: 0 and negative numbers are refused too.
  checks: ({ packageNum }) => [[Number(packageNum) > 0, '请输入包数']],
}

/**
 * Product and remark alone identify a sent order here. The facts give no tons or receiver, and
 * facts left undefined are not compared.
 */
export const transferIn: Page<Transfer> = {
  title: '中转',
  ...foundAmongOrders<Transfer>(({ productName, remark }) => ({ productName, remark })),
  sections: [
    {
      rows: [
        {
          key: 'productId',
          label: '剂种型号',
          kind: 'choice',
          required: '请选择剂种型号',
          options: products,
          nameKey: 'productName',
        },
        packages,
        {
          key: 'remark',
          label: '发货备注',
          kind: 'area',
          max: 201,
          required: '请填写发货备注',
          placeholder: '请填写发货备注(必填)',
        },
      ],
    },
    { notes },
  ],
  actions: [
    {
      label: '提交',
      question: '确定中转该剂种吗?',
      // The product's name isn't posted; the form keeps it to recognise the order later.
      run: ({ productId, packageNum, remark }) =>
        send('POST datamanager/allot/createAllotInOrder', { productId, packageNum, remark }),
      done: '提交成功',
    },
  ],
  leave: '',
}

interface TransferOut extends Transfer {
  userId: Id
  userName: string
  addressId: Id
  /**
   * Typed by the user and compared with the credit; it isn't derived from the number of bags.
   */
  tons: Id
  credit?: Credit
}

/** Loads the customer's credit. If the user has chosen another customer or product meanwhile, the reply is dropped. */
async function withCredit(_: unknown, order: TransferOut): Promise<Partial<TransferOut>> {
  // Copied before the wait, because the order can change while the request runs; the check after
  // it compares these copies with the current choice.
  const { userId, productId, productName } = order
  const credit = await creditOf(userId, { productId, productName })
  // An empty object changes nothing. If the request failed, credit is set to undefined, which
  // removes the previous one.
  return order.userId === userId && order.productId === productId ? { credit } : {}
}
/** A credit that isn't known yet counts as 0. */
function isShort({ userId, productId, credit, tons }: TransferOut): boolean {
  // Before both choices are made nothing is short, so the submit action shows and the required
  // fields do the refusing.
  if (!userId || !productId) return false
  // A credit loaded for an earlier customer or product counts as 0 until the new one arrives.
  const isCurrent = credit?.userId === userId && credit.productId === productId
  const usable = isCurrent ? credit.tons : 0
  // With 10 tons usable, 8 pass and 12 are short. With 0 usable the order is short whatever tons
  // are entered.
  return usable <= 0 || usable < Number(tons)
}

/**
 * An order is recognised by product, receiver and the tons computed from the bags: 10 bags are
 * looked for as 8 tons.
 */
export const transferOut: Page<TransferOut> = {
  title: '调拨出库',
  ...foundAmongOrders<TransferOut>(({ productName, userName, packageNum }) => ({
    productName,
    tons: tonsIn(packageNum),
    receiver: userName,
  })),
  sections: [
    {
      rows: [
        {
          key: 'userId',
          label: '客户名称',
          kind: 'choice',
          required: '请选择客户',
          options: () =>
            optionsFrom('datamanager/customer/listforapp', 'id', 'companyname', {
              pageNum: 1,
              pageSize: 1000,
            }),
          nameKey: 'userName',
          fills: withCredit,
        },
        {
          key: 'addressId',
          label: '收货地址',
          ...addressChoice<TransferOut>(({ userId }) => userId),
          after: 'userId',
        },
        {
          key: 'productId',
          label: '剂种型号',
          kind: 'choice',
          required: '请选择剂种型号',
          options: products,
          nameKey: 'productName',
          fills: withCredit,
        },
        packages as Field<TransferOut>,
        { key: 'tons', label: '吨数', ...tonsField, required: '请输入吨数' },
        { key: 'remark', label: '发货备注', kind: 'area', max: 201, placeholder: '请填写发货备注' },
      ],
    },
    { notes },
  ],
  actions: [
    { label: '申请信用量', when: isShort, run: order => openSheet(creditShortage(order)) },
    {
      label: '提交',
      // The exact opposite of the condition above, so one of the two actions is offered and never
      // both.
      when: order => !isShort(order),
      question: '确定出库该剂种吗?',
      // Posts the weight computed from the bags as oneUserCapacity, the same figure by which the
      // order is later recognised. The typed tons go separately, as lineCreditCapacitySurplus.
      run: ({ productId, userId, addressId, packageNum, tons, remark }) =>
        send('POST datamanager/allot/createAllotOutOrder', {
          productId,
          oneUserId: userId,
          oneAddressId: addressId,
          oneUserCapacity: tonsIn(packageNum),
          remark,
          lineCreditCapacitySurplus: tons,
        }),
      done: '提交成功',
    },
  ],
  leave: '',
}
