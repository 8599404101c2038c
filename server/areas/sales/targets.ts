/*
 * Compares yearly sales targets with what was achieved and lets people see only their own targets
 * or those of staff they lead. The list route filters the targets and works out both figures for a
 * row from the customers and the sold deliveries. The two detail routes first pass the sent id
 * through the same permission check, then break the figures down into names and tons per customer.
 * Nothing is stored here.
 */
import { page, refuse, route } from '../../http'
import { groupBy, soldDeliveries, tonsOf } from '../../ledger/sales'
import { customerName, customers, isParty, targets, type Target } from '../../ledger/tables'
import { users, type User } from '../../people'
import { leads } from './team'

// A salesperson's results in a year: new customers and delivered tons.

const newCustomers = ({ userId, year }: Target) =>
  customers.filter(
    customer =>
      customer.salesId === userId && isParty(customer) && customer.createTime.startsWith(String(year)),
  )
/**
 * Credit follows the customer's salesId. A delivery without a shipTime reads as '' and so counts
 * in no year.
 */
const deliveriesFor = ({ userId, year }: Target) =>
  soldDeliveries((_, customer) => customer?.salesId === userId).filter(({ shipTime = '' }) =>
    shipTime.startsWith(String(year)),
  )

/**
 * The owner's account must still exist for a leader to read the target; the owner's own access
 * needs no lookup.
 */
const mayRead = (user: User, { userId }: Target) => {
  const owner = users.get(userId)
  return userId === user.id || (!!owner && leads(user, owner))
}
/**
 * Relies on refuse not returning, so callers can use the result without a check.
 */
function targetFor(id: unknown, user: User): Target {
  const target = targets.get(id) ?? refuse('目标不存在')
  return mayRead(user, target) ? target : refuse('您无权查看该目标')
}

const path = 'datamanager/salesPerformance'

route('GET', `${path}/myPBCList`, ({ user, query }) => {
  const rows = targets.filter(target => mayRead(user, target))
  return page(rows, query, target => ({
    id: target.id,
    yearly: target.year,
    salesName: users.get(target.userId)?.nickName,
    planAddGuest: target.guests,
    addguest: newCustomers(target).length,
    planAddAgent: target.tons,
    deliveryTonsNumber: tonsOf(deliveriesFor(target)),
  }))
})

route('GET', `${path}/expandGuestList`, ({ user, query }) =>
  page(
    newCustomers(targetFor(query.performanceId, user)).map(({ companyname }) => ({ companyname })),
    query,
  ),
)

route('GET', `${path}/soldAgentList`, ({ user, query }) => {
  const groups = groupBy(deliveriesFor(targetFor(query.performanceId, user)), ({ customerId }) => customerId)
  const rows = groups.map(group => ({
    contractCompanyName: customerName(group[0].customerId),
    deliveryTonsNumber: tonsOf(group),
  }))
  // Sorted before paging, so the first page holds the customers with the most tons.
  return page(
    rows.sort((a, b) => b.deliveryTonsNumber - a.deliveryTonsNumber),
    query,
  )
})
