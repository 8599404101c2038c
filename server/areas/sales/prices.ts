/*
 * Serves recommended prices beside the price each customer last agreed to, and a notice about
 * price changes. The recommended prices have their own table, while the agreed ones are read from
 * approved sales contracts at the time of the request.
 */
import dayjs from 'dayjs'
import { factoryName } from '../../company'
import { documentsOf } from '../../documents'
import { page, route } from '../../http'
import { salesContracts } from '../../ledger/kinds'
import { customerName, customers, isParty, unitChoices } from '../../ledger/tables'
import { table, type Row } from '../../store'

/** The recommended price of a ton for a customer or unit, with the transport from a factory. */
interface GuidePrice extends Row {
  customerId: number
  /**
   * Left out when the price is for the customer itself and not for one of its units.
   */
  unitId?: number
  factoryId: number
  price: number
}
export const guidePrices = table<GuidePrice>('guidePrices')

/**
 * Takes the last approved contract in the store's order. A customer without one gets undefined, so
 * its row has no contract price.
 */
const latestPrice = (customerId: number) =>
  documentsOf(salesContracts)
    .filter(({ state, fields }) => state === 'approved' && Number(fields.customerId) === customerId)
    .at(-1)?.fields.price

route('GET', 'datamanager/guidePrice/list', ({ query }) => {
  // The query's userId is a customer's id, not that of a person who signs in. Without it, all
  // prices are listed.
  const rows = guidePrices.filter(({ customerId }) => !query.userId || String(customerId) === query.userId)
  return page(rows, query, ({ id, customerId, unitId, factoryId, price }) => ({
    id,
    userName: customerName(customerId),
    subUserName: customerName(unitId),
    guidePrice: price,
    factoryName: factoryName(factoryId),
    contractPrice: latestPrice(customerId),
  }))
})

// Units don't appear as entries of their own but under the party they belong to.
route('GET', 'datamanager/guidePrice/getGuidePriceCustomerList', () => ({
  data: customers
    .filter(isParty)
    .map(party => ({ userId: party.id, customerName: party.companyname, subUsers: unitChoices(party) })),
}))

/** The latest notice about prices. */
route('GET', 'datamanager/factoryPrice/factoryPriceList', () => ({
  data: [
    {
      id: 1,
      description:
        `<p><strong>${dayjs().format('M月')}价格调整说明</strong></p>` +
        '<ul><li>受生石灰涨价影响，粉剂到厂价每吨上调 20 元</li><li>粒剂价格不变</li>' +
        '<li>低于指导价签约须经销售总监同意</li></ul>',
    },
  ],
}))
