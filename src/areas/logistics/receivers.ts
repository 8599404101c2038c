/*
 * Turns what the server knows about a receiver into options and credit for the order forms.
 * Addresses depend on the receiver alone; credit and contracts depend on receiver and product, and
 * both come from the same cached request. Until the needed choices are made, these functions
 * answer empty without a request.
 */
import { firstChosen, optionsFrom, cached } from '@/api/lookups'
import { get } from '@/api/requests'
import { currency } from '@/common/money'
import { productTypeOf } from '@/business/credit/creditRequest'
import type { Id, Option } from '@/documents/shapes'
import type { Contract, Credit } from './orderRules'

// The addresses, contracts and credit of those who receive goods.

interface Address {
  linkMan?: string
  mobile?: string
}
async function addressesOf(userId: Id): Promise<Option[]> {
  if (!userId) return []
  const addresses = optionsFrom('datamanager/address/list', 'id', 'address', { userId })
  return (await firstChosen(addresses)).map(option => {
    const { linkMan = '', mobile = '' } = option.record as Address
    // Without a contact the label is just the address, as trim removes the leading space.
    return {
      ...option,
      label: `${linkMan} ${option.label}`.trim(),
      listed: `联系人：${linkMan}`,
      detail: [`联系电话：${mobile}`, `收货地址：${option.label}`].join('\n'),
    }
  })
}

/** The field for the address of a chosen receiver. Its first address is preset. */
export const addressChoice = <Doc>(receiver: (doc: Doc) => Id) => ({
  kind: 'choice' as const,
  listTitle: '提示',
  required: '客户没有收货地址无法发货',
  placeholder: '请选择收货地址',
  when: receiver,
  options: (doc: Doc) => addressesOf(receiver(doc)),
  none: '该客户没有收货地址无法发货',
})

export const products = () =>
  optionsFrom('datamanager/salescontract/getSalesProduct', 'id', 'productName', {
    pageNum: 1,
    pageSize: 1000,
  })

interface Goods {
  productId: Id
  productName: string
}
interface CustomerCanUsedTon {
  /**
   * Keyed by product type, not by product id.
   */
  canUsedTon?: Record<string, Id>
  /**
   * A contract comes either as an object or as its bare number.
   */
  contractList?: (Contract | string)[]
}
/**
 * The type is derived from the name, so productName must belong to productId. creditOf looks up
 * its tons with the same derived type.
 */
const ask = (userId: Id, { productId, productName }: Goods) =>
  cached(get<CustomerCanUsedTon>, 'datamanager/salesorder/getCustomerCanUsedTon', {
    userId,
    productType: productTypeOf(productName),
    productId,
  })

/** The credit for these goods. There is none to tell before both are chosen, or if the request fails. */
export async function creditOf(userId: Id, goods: Goods): Promise<Credit | undefined> {
  if (!userId || !goods.productId) return
  const { productId, productName } = goods
  // A failure becomes undefined here, whereas contractsOf passes it on to its caller.
  const reply = await ask(userId, goods).catch(() => undefined)
  // A reply without an entry for this type means 0 tons, which differs from undefined, the unknown
  // credit.
  const tons = Number(reply?.canUsedTon?.[productTypeOf(productName)] ?? 0)
  // Overdrawn credit, such as -5, counts as 0. Both ids go along so that callers can notice a
  // credit that belongs to an earlier choice.
  return reply && { userId, productId, tons: Math.max(0, tons) }
}

export async function contractsOf(userId: Id, goods: Goods): Promise<Option[]> {
  if (!userId || !goods.productId) return []
  const { contractList = [] } = await ask(userId, goods)
  // Bare numbers become objects first, so that each option's record is a Contract. Its price and
  // second number are shown only if present.
  return contractList
    .map(contract => (typeof contract === 'string' ? { contractNo: contract } : contract))
    .map(contract => ({
      value: contract.contractNo,
      label: contract.contractNo,
      listed: `合同编号 ${contract.contractNo}`,
      detail: [
        contract.otherContractNo && `对方合同编号 ${contract.otherContractNo}`,
        contract.price && `销售单价 ${currency(contract.price)}元`,
      ]
        .filter(Boolean)
        .join('\n'),
      record: contract,
    }))
}
