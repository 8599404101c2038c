/*
 * Serves contracts to the people who look them up and adds up what has been ordered under them.
 * Contracts come from the document store, and viewDocument turns them into replies. Orders are
 * deliveries in the sales ledger that carry the contract's number, so that number is the one link
 * between the two. The single views also look at the approval flow to decide who may read.
 */
import { documentsOf, viewDocument } from '../../documents'
import { mayRead } from '../../flowRecords'
import { flowOf } from '../../flows'
import { page, refuse, route } from '../../http'
import { receiveContracts, salesContracts } from '../../ledger/kinds'
import { groupBy, soldDeliveries } from '../../ledger/sales'
import { round, total } from '../../ledger/standing'
import { customerName, type Delivery } from '../../ledger/tables'
import { hasRole } from '../../people'

const contracts = documentsOf(salesContracts)

/**
 * Searches for contracts. Each word of the search must stand in the customer's name or the contract's number.
 */
route('GET', 'datamanager/salescontract/list', ({ query }) => {
  // An empty search splits into one empty word, which every text includes, so the whole list comes
  // back.
  const words = (query.mixedTerms ?? '').split(/\s+/)
  const rows = contracts
    .all()
    .map(document => viewDocument(salesContracts, document))
    .filter(({ supplierName, contractNo }) =>
      words.every(word => `${String(supplierName)} ${String(contractNo)}`.includes(word)),
    )
  // The filter above has built a new array, so reversing it in place leaves the store's order
  // alone.
  return page(rows.reverse(), query)
})

// The digits in the pattern keep paths such as list and listforapp from being taken for an id.
route('GET', 'datamanager/salescontract/:id{[0-9]+}', ({ user, params }) => {
  const contract = contracts.get(params.id) ?? refuse('合同不存在')
  const flow = flowOf('salesContract', contract.id)
  // For a contract with a flow, the sales role is enough; others must be allowed to read the flow
  // itself.
  if (flow && !hasRole(user, 'sales') && !mayRead(flow, user)) refuse('您无权查看该合同')
  const reply = viewDocument(salesContracts, contract)
  return {
    data: {
      vroContract: reply,
      vroStorages: reply.files,
      otherVroStorages: reply.otherFiles,
      program: { programName: reply.programName },
      signName: reply.signName,
    },
  }
})

route('GET', 'datamanager/receivecontract/getReceiveContractById', ({ user, query }) => {
  const contract = documentsOf(receiveContracts).get(query.id) ?? refuse('合同不存在')
  const flow = flowOf('receiveContract', contract.id)
  // Unlike for sales contracts, the sales role alone doesn't open a contract here.
  if (flow && !mayRead(flow, user)) refuse('您无权查看该合同')
  return { data: viewDocument(receiveContracts, contract) }
})

// --- Orders under a contract

const ordersUnder = (number: unknown) => soldDeliveries(({ contractNo }) => contractNo === number)
/**
 * Adding decimal tons leaves tiny binary remainders, which the rounding removes.
 */
const orderedTons = (orders: Delivery[]) => round(total(orders.map(({ buyCapacity }) => buyCapacity)))

/** The contracts of one customer. */
route('GET', 'datamanager/salescontract/listforapp', ({ query }) => ({
  data: contracts
    .filter(({ fields }) => String(fields.customerId) === query.supplierId)
    .filter(({ fields }) => String(fields.contractNo).includes((query.contractNo ?? '').trim()))
    .map(contract => {
      const { salesType, contractNo, amount, contractMoney, price, arriveDate } = contract.fields
      // These two come from the view, as the reply shows them, and the rest straight from the
      // stored fields.
      const { createTime, fileList } = viewDocument(salesContracts, contract)
      const orderQuantity = orderedTons(ordersUnder(contractNo))
      return {
        ...{ salesType, contractNo, amount, orderQuantity, contractMoney, price },
        ...{ arriveDate, createTime, fileList },
      }
    })
    .reverse(),
}))

/** Contracts about a fixed quantity, with the tons that are already ordered. */
route('GET', 'datamanager/contract/getContractCreateOrder', ({ query }) => {
  // The empty defaults match every row in the filter at the end, so either search field can be
  // left out.
  const { contractNo = '', companyName = '' } = query
  // Number lets a sales type stored as the text 0 count as well, while a missing one becomes NaN
  // and drops out.
  const rows = contracts
    .filter(({ state, fields }) => state === 'approved' && Number(fields.salesType) === 0)
    .map(contract => {
      const { customerId, amount, arriveDate, finishDate, ...fields } = contract.fields
      const orders = ordersUnder(fields.contractNo)
      // Collects the units that ordered under the contract, each once, without the customer, who
      // is already named in companyName.
      const units = new Set(orders.map(({ unitId }) => unitId).filter(id => id !== customerId))
      return {
        contractId: contract.id,
        contractNo: String(fields.contractNo),
        companyName: customerName(customerId) ?? '',
        otherName: [...units].map(customerName).join('、'),
        arriveDate,
        finishDate,
        amount,
        orderAmount: orderedTons(orders),
      }
    })
    .filter(row => row.contractNo.includes(contractNo) && row.companyName.includes(companyName))
  return { rows, total: rows.length }
})

route('GET', 'datamanager/salesorder/getOrderListByContractNo', ({ query }) => {
  // Sorts by the text of addTime, latest first, before the orders are split by its first seven
  // characters, such as 2024-05.
  const months = groupBy(
    ordersUnder(query.contractNo).sort((a, b) => b.addTime.localeCompare(a.addTime)),
    ({ addTime }) => addTime.slice(0, 7),
  )
  const viewOrder = (order: Delivery) => ({
    orderId: order.id,
    orderSn: order.orderSn,
    subCompanyName: customerName(order.unitId),
    confirmTime: order.addTime,
    buyCapacity: order.buyCapacity,
    sendNo: order.sendNo,
    shipTime: order.shipTime,
  })
  // The groups come without their key, so the month is read again from the first order. Keys like
  // 2024-05 aren't whole numbers, so the object keeps them in the order of the groups.
  return {
    data: Object.fromEntries(months.map(month => [month[0].addTime.slice(0, 7), month.map(viewOrder)])),
  }
})
