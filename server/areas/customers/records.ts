import { documentsOf } from '../../documents'
import { dictionary } from '../../dictionaries'
import { page, refuse, route, type Fields } from '../../http'
import { salesContracts } from '../../ledger/kinds'
import { standing } from '../../ledger/standing'
import {
  addresses,
  customers,
  deliveriesOf,
  deliveriesTo,
  unitsOf,
  type Address,
  type Customer,
  type Usage,
} from '../../ledger/tables'
import { now } from '../../clock'
import { users, withPost } from '../../people'
import { placeOf } from '../../regions'

// Customers and where their goods go, as the sales staff keep them.

export const customerOf = (id: unknown) => customers.get(id) ?? refuse('客户不存在')
export const nameOf = (id: unknown) => customers.get(id)?.companyname
export const isParty = ({ userIdentity }: Customer) => userIdentity === 0

const nameIn = (type: string, value: unknown) =>
  dictionary(type).find(({ dictValue }) => dictValue === String(value))?.dictLabel
export const areaName = (code: string) => nameIn('sales_area', code) ?? ''

const path = 'datamanager/customer'
const newestFirst = (one: Customer, other: Customer) => other.id - one.id
const isNamed = (name = '') => {
  const wanted = name.trim().toLowerCase()
  return ({ companyname }: Customer) => companyname.toLowerCase().includes(wanted)
}

/** Those who sign contracts, each with its units. */
route('GET', `${path}/getUserListForAppByPage`, ({ query }) => {
  const { rows, total } = page(customers.filter(isParty).sort(newestFirst), query)
  return {
    total,
    rows: rows.map(customer => {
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
        subUsers: unitsOf(String(customer.id)).map(unit => ({
          userId: unit.id,
          customerName: unit.companyname,
        })),
      }
    }),
  }
})

route('GET', `${path}/listAuditcustomer`, ({ query }) => ({
  data: customers
    .filter(isParty)
    .filter(isNamed(query.companyName))
    .slice(0, Number(query.pageSize) || 50)
    .map(({ id, companyname }) => ({ userId: id, companyName: companyname })),
}))

route('GET', `${path}/listforapp`, ({ query }) => {
  const { rows, total } = page(customers.filter(isNamed(query.companyname)), query)
  return { rows: rows.map(({ id, companyname }) => ({ id, companyname })), total }
})

route('GET', `${path}/:id{[0-9]+}`, ({ params }) => {
  const { form, expandDto, ...customer } = customerOf(params.id)
  const party = customers.get(customer.partnerUserId)
  const { level, usable } = standing(customer.id)
  return {
    data: {
      user: { ...form, ...customer, userId: customer.id, customerLevel: level },
      userAccount: { id: customer.id, initCreditCapacity: 0, lineCreditCapacitySurplus: usable },
      addressList: addresses
        .filter(({ userId }) => userId === customer.id)
        .map(address => ({ ...address, name: address.linkMan, detailAddress: placeOf(address) })),
      partnerCompany: party && { companyName: party.companyname },
      industryName: nameIn('industry_type', customer.industryType),
      salesArea: areaName(customer.salesArea),
      salesManagerName: withPost('销售总监')[0]?.nickName,
      salesName: users.get(customer.salesId)?.nickName,
      expandDto,
    },
  }
})

interface Sent {
  user: Fields & Partial<Customer> & { regionJson?: string }
  addressList?: (Partial<Address> & { name?: string })[]
  expandDto?: Usage[]
}

/** A new customer, or a changed one, with its addresses. */
route('POST', path, ({ body }) => {
  const { user, addressList = [], expandDto = [] } = body as unknown as Sent
  // What an account is opened with is for the account alone: no record holds a password.
  const { id, password: _, regionJson, ...sent } = user
  const {
    userIdentity,
    partnerUserId,
    companyname,
    companyReferred,
    salesArea,
    industryType,
    salesId,
    ...form
  } = sent
  const name = companyname?.trim() || refuse('请输入公司名称')
  const former = id ? customerOf(id) : undefined
  const isUnit = Number(userIdentity) === 3
  const party = customers.get(partnerUserId)
  if (isUnit && !(party && isParty(party) && party !== former)) refuse('请选择合同主体')
  if (customers.find(each => each !== former && each.companyname === name)) refuse('该客户已存在')
  if (isUnit && former && unitsOf(String(former.id)).length) refuse('该客户有使用单位，不能改为使用单位')
  const [provinceId, cityId, areaId] = JSON.parse(regionJson || '[]') as number[]
  const fields = {
    userIdentity: isUnit ? (3 as const) : (0 as const),
    partnerUserId: isUnit ? party!.id : undefined,
    companyname: name,
    companyReferred: companyReferred ?? '',
    salesArea: salesArea ?? '',
    industryType: industryType ?? '',
    salesId: Number(salesId) || 0,
    expandDto: expandDto.map(usage => ({ ...usage, monthUsage: Number(usage.monthUsage) })),
    form: { ...former?.form, ...form, ...(areaId && { provinceId, cityId, areaId }) },
  }
  const customer = former
    ? customers.change(former.id, fields)!
    : customers.add({ ...fields, createTime: now() })
  for (const address of addressList) if (address.address) saveAddress({ ...address, userId: customer.id })
  return { data: customer.id }
})

route('DELETE', `${path}/:id{[0-9]+}`, ({ params }) => {
  const { id } = customerOf(params.id)
  const key = String(id)
  if (unitsOf(key).length) refuse('该客户有使用单位，不能删除')
  if (documentsOf(salesContracts).find(({ fields }) => String(fields.customerId) === key)) {
    refuse('该客户有销售合同，不能删除')
  }
  if (deliveriesOf(key).length || deliveriesTo(key).length) refuse('该客户有发货记录，不能删除')
  customers.remove(id)
  addresses.filter(({ userId }) => userId === id).forEach(address => addresses.remove(address.id))
})

// --- Addresses

function saveAddress(sent: Partial<Address> & { name?: string }): number {
  const userId = customerOf(sent.userId).id
  const known = sent.id ? (addresses.get(sent.id) ?? refuse('收货地址不存在')) : undefined
  if (known && known.userId !== userId) refuse('收货地址不属于该客户')
  const { provinceId, cityId, areaId, address, mobile, name, linkMan = name } = sent
  if (!provinceId || !cityId || !areaId || !address || !linkMan || !mobile) refuse('请填写完整的收货地址')
  const fields = { userId, provinceId, cityId, areaId, address, mobile, linkMan }
  return (known ? addresses.change(known.id, fields)! : addresses.add(fields)).id
}

route('GET', 'datamanager/address/list', ({ query }) => ({
  data: addresses
    .filter(({ userId }) => String(userId) === query.userId)
    .map(address => ({ ...address, address: placeOf(address) })),
}))
route('POST', 'datamanager/address', ({ body }) => ({ data: saveAddress({ ...body, id: undefined }) }))
route('PUT', 'datamanager/address', ({ body }) => {
  if (!body.id) refuse('收货地址不存在')
  saveAddress(body)
})
route('DELETE', 'datamanager/address/:id{[0-9]+}', ({ params }) => {
  if (!addresses.remove(params.id)) refuse('收货地址不存在')
})
