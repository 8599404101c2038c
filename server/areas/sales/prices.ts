import dayjs from 'dayjs'
import { factories } from '../../company'
import { documentsOf } from '../../documents'
import { page, route } from '../../http'
import { salesContracts } from '../../ledger/kinds'
import { customers, unitsOf } from '../../ledger/tables'
import { table, type Row } from '../../store'

/** What a ton should cost a customer, or one of its units, delivered from a factory. */
export interface GuidePrice extends Row {
  customerId: number
  unitId?: number
  factoryId: number
  price: number
}
export const guidePrices = table<GuidePrice>('guidePrices')

const latestPrice = (customerId: number) =>
  documentsOf(salesContracts)
    .filter(({ state, fields }) => state === 'approved' && Number(fields.customerId) === customerId)
    .at(-1)?.fields.price

route('GET', 'datamanager/guidePrice/list', ({ query }) => {
  const { rows, total } = page(
    guidePrices.filter(({ customerId }) => !query.userId || String(customerId) === query.userId),
    query,
  )
  return {
    rows: rows.map(({ id, customerId, unitId, factoryId, price }) => ({
      id,
      userName: customers.get(customerId)?.companyname,
      subUserName: customers.get(unitId)?.companyname,
      guidePrice: price,
      factoryName: factories.find(factory => factory.id === factoryId)?.name,
      contractPrice: latestPrice(customerId),
    })),
    total,
  }
})

route('GET', 'datamanager/guidePrice/getGuidePriceCustomerList', () => ({
  data: customers
    .filter(({ userIdentity }) => userIdentity === 0)
    .map(({ id, companyname }) => ({
      userId: id,
      customerName: companyname,
      subUsers: unitsOf(String(id)).map(unit => ({ userId: unit.id, customerName: unit.companyname })),
    })),
}))

/** What was last said about the prices. */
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
