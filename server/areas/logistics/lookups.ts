import { refuse, route } from '../../http'
import { contractsFor } from '../../ledger/orders'
import { standing } from '../../ledger/standing'
import { customers, products } from '../../ledger/tables'

// Choices for the order form.

route('GET', 'datamanager/salescontract/getSalesProduct', () => ({
  data: products
    .all()
    .map(({ id, productName, productType }) => ({ id, productName, categoryId: productType === 2 ? 1 : 0 })),
}))
/** The tons that a customer or unit can still order, and the contracts for it. */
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
