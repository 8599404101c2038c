import { page, refuse, route } from '../../http'
import { contractsFor } from '../../ledger/orders'
import { standing } from '../../ledger/standing'
import { addresses, customers, products, unitsOf, type Customer } from '../../ledger/tables'

// What whoever orders chooses from.

const isParty = ({ userIdentity }: Customer) => userIdentity === 0
const named = ({ id, companyname }: Customer) => ({ userId: id, customerName: companyname })

route('GET', 'datamanager/customer/getUserListForAppByPage', ({ query }) => {
  const { rows, total } = page(customers.filter(isParty), query)
  return {
    rows: rows.map(party => ({ ...named(party), subUsers: unitsOf(String(party.id)).map(named) })),
    total,
  }
})
route('GET', 'datamanager/customer/listforapp', ({ query }) => {
  const wanted = (query.companyname ?? '').trim()
  const { rows, total } = page(
    customers.filter(({ companyname }) => companyname.includes(wanted)),
    query,
  )
  return { rows: rows.map(({ id, companyname }) => ({ id, companyname })), total }
})
route('GET', 'datamanager/address/list', ({ query }) => ({
  data: addresses.filter(({ userId }) => String(userId) === query.userId),
}))
route('GET', 'datamanager/salescontract/getSalesProduct', () => ({
  data: products
    .all()
    .map(({ id, productName, productType }) => ({ id, productName, categoryId: productType === 2 ? 1 : 0 })),
}))
/** What a customer or one of its units may still order, and under which contracts. */
route('GET', 'datamanager/salesorder/getCustomerCanUsedTon', ({ query }) => {
  const unit = customers.get(query.userId) ?? refuse('客户不存在')
  const usable = (product: 1 | 2) => standing(unit.id, { product }).usable
  return {
    data: {
      canUsedTon: { 1: usable(1), 2: usable(2) },
      contractList: contractsFor(unit),
      creditLevel: standing(unit.id).level,
    },
  }
})
