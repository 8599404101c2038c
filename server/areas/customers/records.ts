/*
 * Lists, shows, stores and deletes customers and their delivery addresses. A customer is either a
 * contract party or a unit that belongs to one, and the writing routes keep this to two levels.
 * They check the caller's tile and all of the input before they store anything, since `refuse`
 * ends the request. The customer form and the address routes share addressIn for checking and
 * saveAddress for storing. Credit figures aren't stored here but come from `standing` at each
 * request.
 */
import { documentsOf } from '../../documents'
import { labelOf } from '../../dictionaries'
import { page, refuse, route, type Fields } from '../../http'
import { salesContracts } from '../../ledger/kinds'
import { standing } from '../../ledger/standing'
import {
  addresses,
  customers,
  deliveriesOf,
  deliveriesTo,
  isParty,
  unitChoices,
  unitsOf,
  type Address,
  type Customer,
} from '../../ledger/tables'
import { now } from '../../clock'
import { mustHaveTile } from '../../menus'
import { users, withPost, type User } from '../../people'
import { fullAddress } from '../../regions'
import { listIn, recordIn, rowsIn, textIn } from '../../input'

// Customers and their addresses, which the sales staff adds and changes.

export const customerOf = (id: unknown) => customers.get(id) ?? refuse('客户不存在')

const path = 'datamanager/customer'
/**
 * Ignores case and outer spaces. A blank or missing name matches every customer.
 */
const nameContains = (name = '') => {
  const search = name.trim().toLowerCase()
  return ({ companyname }: Customer) => companyname.toLowerCase().includes(search)
}

// Lists contract parties only, newest first; their units come inside each row as `subUsers`.
route('GET', `${path}/getUserListForAppByPage`, ({ query }) => {
  const parties = customers.filter(isParty).sort((a, b) => b.id - a.id)
  return page(parties, query, customer => {
    const { level, usable } = standing(customer.id)
    return {
      userId: customer.id,
      customerName: customer.companyname,
      userName: customer.form.username,
      vroUserType: '合同主体',
      managerName: withPost('销售总监')[0]?.nickName,
      salesName: users.get(customer.salesId)?.nickName,
      lineCreditCapacitySurplus: usable,
      customerLevel: level,
      subUsers: unitChoices(customer),
    }
  })
})

// Gives the first matches without paging: 50 unless pageSize is a number other than 0.
route('GET', `${path}/listAuditcustomer`, ({ query }) => ({
  data: customers
    .filter(isParty)
    .filter(nameContains(query.companyName))
    .slice(0, Number(query.pageSize) || 50)
    .map(({ id, companyname }) => ({ userId: id, companyName: companyname })),
}))

// Searches units as well as contract parties, unlike the two lists above.
route('GET', `${path}/listforapp`, ({ query }) => {
  return page(customers.filter(nameContains(query.companyname)), query, ({ id, companyname }) => ({
    id,
    companyname,
  }))
})

// The pattern admits digits only, so paths such as `listforapp` are not taken for an id.
route('GET', `${path}/:id{[0-9]+}`, ({ params }) => {
  const { form, expandDto, ...customer } = customerOf(params.id)
  const party = customers.get(customer.partnerUserId)
  const { level, usable } = standing(customer.id)
  // `form` holds whatever else the client once sent. It is spread first, so the customer's own
  // columns and the computed level win where keys are equal.
  return {
    data: {
      user: { ...form, ...customer, userId: customer.id, customerLevel: level },
      userAccount: { id: customer.id, initCreditCapacity: 0, lineCreditCapacitySurplus: usable },
      addressList: addresses
        .filter(({ userId }) => userId === customer.id)
        .map(address => ({ ...address, name: address.linkMan, detailAddress: fullAddress(address) })),
      partnerCompany: party && { companyName: party.companyname },
      industryName: labelOf('industry_type', customer.industryType),
      salesArea: labelOf('sales_area', customer.salesArea),
      salesManagerName: withPost('销售总监')[0]?.nickName,
      salesName: users.get(customer.salesId)?.nickName,
      // An approved request may have changed the usage since the form was saved.
      expandDto: expandDto.map(line => ({
        ...line,
        monthUsage: standing(customer.id, { unitId: customer.id, product: line.productType }).usage,
      })),
    },
  }
})

const checkUser = (user: User) => mustHaveTile(user, 'customer/customer')

/** Stores a new or changed customer with its addresses. */
route('POST', path, ({ user, body }) => {
  checkUser(user)
  // The password is for the customer's ordering account only, so no record stores it.
  const { id, password: _, regionJson, userIdentity, partnerUserId, salesId, ...sent } = recordIn(body.user)
  // Keys that are not picked out here end up in `form` and are stored as sent.
  const { companyname, companyReferred, salesArea, industryType, ...form } = sent
  const name = textIn(companyname) || refuse('请输入公司名称')
  // An id means a change, and an unknown id is refused rather than added as new.
  const former = id ? customerOf(id) : undefined
  const isUnit = Number(userIdentity) === 3
  const party = customers.get(partnerUserId)
  // The party must exist, must not be a unit itself and must not be the customer being changed.
  // Otherwise units could hang below units or below themselves.
  if (isUnit && !(party && isParty(party) && party !== former)) refuse('请选择合同主体')
  // Leaving out `former` lets a customer keep its own name when other fields change.
  if (customers.find(customer => customer !== former && customer.companyname === name)) refuse('该客户已存在')
  // The same rule from the other side: a party with units would turn them into units of a unit.
  if (isUnit && former && unitsOf(String(former.id)).length) refuse('该客户有使用单位，不能改为使用单位')
  const [provinceId, cityId, areaId] = listIn(regionJson)
  // Read before the customer is stored, so one incomplete address refuses the whole form and
  // leaves no half-saved customer. Rows without address text are dropped: `[address, {}]` gives
  // one address.
  const sentAddresses = rowsIn(body.addressList)
    .filter(({ address }) => address)
    .map(address => addressIn(address, former?.id))
  // A party gets partnerUserId undefined, which clears the link of a former unit. In `form`, new
  // keys overwrite old ones, keys that weren't sent survive, and the region changes only if an
  // area was sent.
  const fields = {
    userIdentity: isUnit ? (3 as const) : (0 as const),
    partnerUserId: isUnit ? party!.id : undefined,
    companyname: name,
    companyReferred: textIn(companyReferred),
    salesArea: textIn(salesArea),
    industryType: textIn(industryType),
    salesId: Number(salesId) || 0,
    expandDto: rowsIn(body.expandDto).map(({ productType, monthUsage, basicType }) => ({
      productType: Number(productType) === 2 ? (2 as const) : (1 as const),
      monthUsage: Number(monthUsage) || 0,
      basicType: Number(basicType) === 1 ? (1 as const) : (2 as const),
    })),
    form: { ...former?.form, ...form, ...(areaId ? { provinceId, cityId, areaId } : {}) },
  }
  const customer = former
    ? customers.change(former.id, fields)!
    : customers.add({ ...fields, createTime: now() })
  // Comes last because a new customer has no id before it is added. Stored addresses that the form
  // leaves out stay; only the DELETE route for addresses removes a single one.
  for (const address of sentAddresses) saveAddress(customer.id, address)
  return { data: customer.id }
})

// Refuses as long as other records point to the customer, and then removes it together with its
// addresses.
route('DELETE', `${path}/:id{[0-9]+}`, ({ user, params }) => {
  checkUser(user)
  const { id } = customerOf(params.id)
  const key = String(id)
  if (unitsOf(key).length) refuse('该客户有使用单位，不能删除')
  // The state isn't looked at, so a draft or rejected contract also prevents deletion.
  if (documentsOf(salesContracts).find(({ fields }) => String(fields.customerId) === key)) {
    refuse('该客户有销售合同，不能删除')
  }
  // Checks both lists, since a customer may appear in a delivery as the contract's customer or as
  // the receiver.
  if (deliveriesOf(key).length || deliveriesTo(key).length) refuse('该客户有发货记录，不能删除')
  customers.remove(id)
  addresses.filter(({ userId }) => userId === id).forEach(address => addresses.remove(address.id))
})

// --- Addresses

/** Reads a sent address, which must be complete. A stored one must belong to this customer. */
function addressIn(sent: Fields, userId?: number): Partial<Address> {
  // Without an id the address is new. An unknown id is refused, not added.
  const stored = sent.id ? (addresses.get(sent.id) ?? refuse('收货地址不存在')) : undefined
  if (stored && stored.userId !== userId) refuse('收货地址不属于该客户')
  // Missing ids become NaN and blank ones 0. Both are falsy, so the check below refuses them.
  const [provinceId, cityId, areaId] = [sent.provinceId, sent.cityId, sent.areaId].map(Number)
  // The customer's detail reply calls the contact `name`, so a form that sends it back unchanged
  // still works. `name` counts only if linkMan is null or missing, not if it is blank.
  const [address, mobile, linkMan] = [sent.address, sent.mobile, sent.linkMan ?? sent.name].map(textIn)
  if (!provinceId || !cityId || !areaId || !address || !linkMan || !mobile) refuse('请填写完整的收货地址')
  return { id: stored?.id, provinceId, cityId, areaId, address, mobile, linkMan }
}
function saveAddress(userId: number, { id, ...fields }: Partial<Address>): number {
  // A change leaves the owner as it is; userId is written only for a new address.
  return (id ? addresses.change(id, fields)! : addresses.add({ userId, ...fields } as Address)).id
}

// Compares as text, because query values are text. Without a userId the list is empty.
route('GET', 'datamanager/address/list', ({ query }) => ({
  data: addresses
    .filter(({ userId }) => String(userId) === query.userId)
    .map(address => ({ ...address, address: fullAddress(address) })),
}))
// Drops a sent id, so this route can only add and never overwrites a stored address.
route('POST', 'datamanager/address', ({ user, body: { id: _, ...sent } }) => {
  checkUser(user)
  const { id } = customerOf(sent.userId)
  return { data: saveAddress(id, addressIn(sent)) }
})
route('PUT', 'datamanager/address', ({ user, body }) => {
  checkUser(user)
  // Without an id, saveAddress would add a new address instead of changing one.
  if (!body.id) refuse('收货地址不存在')
  // addressIn compares this customer with the owner of the stored address, so an address can't be
  // moved to another customer.
  const { id } = customerOf(body.userId)
  saveAddress(id, addressIn(body, id))
})
route('DELETE', 'datamanager/address/:id{[0-9]+}', ({ user, params }) => {
  checkUser(user)
  if (!addresses.remove(params.id)) refuse('收货地址不存在')
})
