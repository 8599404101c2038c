/*
 * Fills the ledger with made-up customers and a year of their business. Nothing is random: a
 * running customer number, taken modulo small values, decides products, prices, open deliveries
 * and late payments, and dates count back from today. Products come first, because deliveries look
 * them up; then each customer gets a contract, deliveries and invoices in turn. Receipts are
 * collected over all customers and added at the end, in order of time.
 */
import dayjs from 'dayjs'
import { factories } from '../company'
import { addApproved } from '../documents'
import type { Fields } from '../http'
import { nextId } from '../store'
import { byNickName, withPost } from '../people'
import { fullAddress } from '../regions'
import { invoiceFor } from './invoices'
import { receipts, salesContracts, salesInvoices } from './kinds'
import { addresses, customers, deliveries, products, type Customer, type OrderStatus } from './tables'

/**
 * The three numbers become the province, city and area id of every customer in the row. The order
 * of the names matters: a name put in between shifts the number of all later customers, and with
 * it their products, units and debts.
 */
const customerNames: [area: string, region: [number, number, number], names: string[]][] = [
  ['HD', [320000, 320200, 320282], ['宜兴华清热电', '无锡锡东环保能源', '苏州光大再生能源', '昆山鹿城环保', '宁波北仑热电', '嘉兴新嘉爱斯热电', '杭州临江环境能源']],
  ['JD', [130000, 130200, 130203], ['唐山嘉盛新能源', '唐山丰南热力', '迁安绿源环保', '滦州鑫丰焦化', '秦皇岛西部固废', '遵化清泉热电', '乐亭海港能源']],
  ['PY', [370000, 370300, 370303], ['淄博绿能新能源', '济南东部固废', '德州平原垃圾发电', '聊城信发热电', '滨州盛和环保', '菏泽曹州焚烧发电', '济宁圣城环保能源']],
  ['SS', [140000, 140100, 140105], ['太原同舟能源', '西安高陵固废', '临汾洪洞焦化', '运城绿港环保', '渭南华州热电', '咸阳秦都垃圾发电']],
  ['XB', [650000, 650100, 650109], ['乌鲁木齐米东固废', '兰州丰泉环保电力', '银川中科环保', '西宁湟水热电', '哈密天山能源', '天水麦积焚烧发电']],
  ['XN', [510000, 511400, 511402], ['眉山岷江环境', '成都万兴环保发电', '重庆三峰百果园', '昆明空港垃圾发电', '贵阳花溪环保', '绵阳涪城热电', '泸州江阳固废']],
] // prettier-ignore

const shortName = (name: string) => name.slice(0, 4)

/**
 * Makes two products for each product type, all available from every factory. `as const` keeps the
 * types as the literals 1 and 2.
 */
function addProducts() {
  const factoryIds = factories.map(({ id }) => id)
  const rows = [
    ['KVT-F', 'KVT高活性脱酸剂', 1, '散装'],
    ['KVT-S', 'KVT标准型脱酸剂', 1, '散装'],
    ['SDG-F', 'SDG粒状脱酸剂', 2, '吨包'],
    ['SDS-F', 'SDS小苏打粒剂', 2, '吨包'],
  ] as const
  return rows.map(([code, productName, productType, specification]) =>
    products.add({ code, productName, productType, specification, factories: factoryIds }),
  )
}

/**
 * With a `party` the new customer is a unit of it. A unit is added with its party's number, so it
 * gets the same products and phone number.
 */
function addCustomer(
  number: number,
  name: string,
  area: string,
  region: number[],
  party?: Customer,
): Customer {
  // If no sales manager has this area, odd and even numbers are shared between the first two.
  const manager =
    withPost('销售经理').find(({ salesArea }) => salesArea === area) ?? withPost('销售经理')[number % 2]
  // The remainder of `number` by 5 selects the products: 0 gives both, 1 only type 2, and 2 to 4
  // only type 1. So number 5 has both, 6 has type 2 and 7 has type 1, and nobody is left without a
  // product.
  const customer = customers.add({
    userIdentity: party ? 3 : 0,
    partnerUserId: party?.id,
    companyname: `${name}有限公司`,
    companyReferred: shortName(name),
    salesArea: area,
    industryType: String((number % 7) + 1),
    salesId: manager?.id ?? 0,
    // Every fifth customer uses both products. Every eighth has no framework contract.
    expandDto: [
      ...(number % 5 !== 1
        ? [
            {
              productType: 1 as const,
              monthUsage: 16 + (number % 6) * 10,
              basicType: number % 8 ? (1 as const) : (2 as const),
            },
          ]
        : []),
      ...(number % 5 < 2
        ? [{ productType: 2 as const, monthUsage: 12 + (number % 3) * 8, basicType: 1 as const }]
        : []),
    ],
    createTime: dayjs()
      .subtract(700 - number * 9, 'day')
      .format('YYYY-MM-DD 10:20:00'),
    form: {
      mobile: `1390000${String(1000 + number)}`,
      nickname: ['王主任', '李工', '张经理', '刘主管'][number % 4],
      username: `1390000${String(1000 + number)}`,
      customerType: number % 3,
      customerGenre: party ? '3' : '2',
      beListed: Number(number % 6 === 0),
      enterpriseSize: (number % 4) + 1,
      heightLimit: 0,
      provinceId: region[0],
      cityId: region[1],
      areaId: region[2],
    },
  })
  // A unit needs an address of its own, since deliveries are matched to addresses by the unit's
  // id.
  addresses.add({
    userId: customer.id,
    linkMan: ['赵师傅', '钱师傅', '孙师傅'][number % 3]!,
    mobile: `1380000${String(2000 + number)}`,
    provinceId: region[0]!,
    cityId: region[1]!,
    areaId: region[2]!,
    address: `工业园区${(number % 9) + 1}号路厂区东门`,
  })
  return customer
}

const drivers = ['马强', '胡远', '郑海', '冯军']

/** Adds a year of deliveries to a customer. Those of the last weeks aren't finished yet. */
function addDeliveries(customer: Customer, unit: Customer, number: number, contractNo: string) {
  // Type 1 stands first in a customer's list, so those who use both products get deliveries of
  // type 1 only.
  const { productType = 1 } = customer.expandDto[0] ?? {}
  const product = products.find(entry => entry.productType === productType)!
  const [address] = addresses.filter(({ userId }) => userId === unit.id)
  const added = []
  // Goes from the oldest delivery to the newest, and the caller relies on this order. Number 3
  // starts at 45 weeks and steps by 4 down to 1. Steps are at least 4, so at most one delivery per
  // customer falls into the last two values, 1 and 0, and is unfinished.
  for (let weeks = 48 - (number % 5); weeks >= 0; weeks -= 4 + (number % 3)) {
    const status: OrderStatus = weeks > 1 ? 501 : ([105, 106, 201, 301, 401] as const)[number % 5]!
    const isShipped = status >= 301
    const isReceived = status >= 401
    // The order is old enough that its shipment and receipt don't lie in the future.
    const daysAgo = Math.max(weeks * 7 + (number % 6), isReceived ? 3 : isShipped ? 2 : 1)
    // Customer 24 gets to week 0 with status 401: its 0 days are raised to 3, so it ordered three
    // days ago, the goods left two days ago and arrived yesterday.
    const day = dayjs().subtract(daysAgo, 'day')
    // Type 2 fills a truck of 32 tons with 40 bags of 0.8. Type 1 varies from 30 down to 28.92
    // tons.
    const tons = productType === 1 ? 30 - (number % 4) * 0.36 : 32
    // The time is put into the format itself, which works because digits and colons aren't format
    // tokens.
    const timeAfter = (days: number, time: string) => day.add(days, 'day').format(`YYYY-MM-DD ${time}`)
    // The id is drawn beforehand because `mainId` and `truckId` repeat it: each order here is one
    // truck with one stop.
    const id = nextId()
    // These records don't pass through `moveDelivery`, so they must fit its checks by themselves:
    // a factory from 106, a carrier from 201, sent tons from 301 and received tons from 401.
    added.push(
      deliveries.add({
        id,
        mainId: id,
        truckId: id,
        orderSn: `XS${day.format('YYYYMMDD')}${String(id).slice(-4)}`,
        orderType: number % 11 === 10 && weeks > 40 ? 1 : 0,
        status,
        customerId: customer.id,
        unitId: unit.id,
        contact: address?.linkMan ?? '',
        mobile: address?.mobile ?? '',
        address: address ? fullAddress(address) : '',
        contractNo,
        productId: product.id,
        factoryId: status === 105 ? undefined : factories[number % factories.length]!.id,
        carModel: productType === 1 ? 2 : 1,
        carType: 1,
        buyCapacity: productType === 1 ? 30 : 32,
        price: 780 + (number % 7) * 25,
        message: number % 3 ? '' : '进厂请提前半小时联系',
        addTime: timeAfter(0, '09:10:00'),
        updateTime: timeAfter(0, '09:10:00'),
        freightType: 0,
        carrier:
          status >= 201
            ? {
                company: 'Veltora智运物流',
                plate: `苏B${48120 + number}`,
                driver: drivers[number % 4]!,
                mobile: `1380000${String(3000 + number)}`,
                card: '',
              }
            : undefined,
        freightPrice: status >= 201 ? 2850 : undefined,
        sendNo: status >= 201 ? `FH${day.format('YYMMDD')}${String(id).slice(-4)}` : undefined,
        shipTime: isShipped ? timeAfter(1, '14:30:00') : undefined,
        sendQuantity: isShipped ? Number(tons.toFixed(2)) : undefined,
        packages: productType === 2 && isShipped ? 40 : undefined,
        sendSlips: isShipped ? '/slip.svg' : undefined,
        confirmTime: isReceived ? timeAfter(2, '10:05:00') : undefined,
        confirmQuantity: isReceived ? Number((tons - 0.04).toFixed(2)) : undefined,
        confirmSlips: isReceived ? '/slip.svg' : undefined,
      }),
    )
  }
  return added
}

/**
 * Adds customers in all areas, with contracts, deliveries, invoices and payments. Some customers pay late.
 */
export function addSampleLedger(): void {
  addProducts()
  // Both lookups need the staff to be there already.
  const seller = byNickName('郑华')!
  const clerk = byNickName('孙悦')!
  const payments: (Fields & { receiveTime: string })[] = []
  let number = 0
  for (const [area, region, names] of customerNames) {
    for (const name of names) {
      number++
      const customer = addCustomer(number, name, area, region)
      // Every fourth customer buys for a unit.
      const unit =
        number % 4 ? customer : addCustomer(number, `${shortName(name)}二期项目`, area, region, customer)
      // Deliveries, invoices and receipts refer to the contract by this number.
      const contractNo = `VT-XS-${dayjs().year()}-${String(number).padStart(3, '0')}`
      // The oldest delivery is at most 341 days old (48 weeks and 5 days), so the contract
      // precedes them all.
      const start = dayjs().subtract(350, 'day')
      const settlementType = number % 6 === 5 ? 0 : 1
      // The price formula must stay the same as in `addDeliveries`, because invoices and payments
      // take the price from the delivery. Number 3 has 780 + 3 * 25 = 855 in both places.
      addApproved(salesContracts, seller, start.format('YYYY-MM-DD'), {
        customerId: customer.id,
        contractNo,
        otherContractNo: number % 2 ? `CG-${number}88` : '',
        name: `${shortName(name)}脱酸剂采购合同`,
        signId: 101,
        salesType: number % 3,
        amount: 1200,
        price: 780 + (number % 7) * 25,
        contractMoney: 1200 * (780 + (number % 7) * 25),
        settlementType,
        contractPayPlans: settlementType
          ? [
              { payPlanType: 1, cycleNum: 1 + (number % 2), cycleType: 3, cycleRate: 100 },
              { payPlanType: 2, cycleNum: 7, cycleType: 1 },
            ]
          : [],
        payType: (number % 3) + 1,
        arriveDate: start.format('YYYY-MM-DD'),
        finishDate: dayjs()
          .add(15 + number * 3, 'day')
          .format('YYYY-MM-DD'),
        remark: '',
      })
      const added = addDeliveries(customer, unit, number, contractNo)

      // Most deliveries are invoiced and paid some weeks after their receipt, some later.
      const unpaidCount = number % 5 === 0 ? 4 : number % 3
      // Both waits are longer than the 18 and 19 days that are added below, so no invoice or
      // payment lies in the future.
      const waitingDays = number % 6 === 2 ? 70 : 20
      const invoicedDeliveries = added.filter(
        ({ status, confirmTime }) => status === 501 && dayjs().diff(confirmTime, 'day') > waitingDays,
      )
      for (const delivery of invoicedDeliveries) {
        const day = dayjs(delivery.confirmTime).add(18, 'day').format('YYYY-MM-DD')
        // With nothing invoiced yet, `invoiceFor` bills all the received tons, and each delivery
        // gets its own invoice.
        const bill = { delivery, tons: delivery.confirmQuantity ?? 0, invoiced: 0 }
        addApproved(salesInvoices, clerk, day, invoiceFor([bill]))
      }
      // Leaves out the newest deliveries, as the list begins with the oldest: number 5 still owes
      // for four, number 4 for one and number 3 for none.
      for (const delivery of invoicedDeliveries.slice(0, invoicedDeliveries.length - unpaidCount)) {
        const { confirmQuantity: tons = 0, price } = delivery
        // The party pays, and `userId` tells for which unit. Number 3 received 28.88 tons at 855,
        // which makes 24692.4.
        payments.push({
          payUserId: customer.id,
          userId: unit.id,
          deptId: 101,
          receiveMoney: Number((tons * price).toFixed(2)),
          paymentMethod: (number % 3) + 1,
          receiveTime: dayjs(delivery.confirmTime).add(19, 'day').format('YYYY-MM-DD'),
          contractCode: contractNo,
          paymentNature: '1',
          remark: '',
          fileKey: '',
        })
      }
    }
  }
  // Lists show the newest record first.
  payments.sort((a, b) => a.receiveTime.localeCompare(b.receiveTime))
  for (const payment of payments) addApproved(receipts, clerk, payment.receiveTime, payment)
}
