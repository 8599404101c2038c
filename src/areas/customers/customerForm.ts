/*
 * Defines the form in which a customer is added or edited, together with the way its data is
 * loaded and stored. Loading flattens the server's separate parts (user, account, addresses,
 * products) into one document; the fields work on that document, and saving splits it into those
 * parts again. A field that is added to the form therefore has to be handled on both sides.
 * Whether a user id was passed decides between a new and an existing customer, and the identity in
 * the document decides between a contract customer and a using unit. Both change which fields are
 * shown or required. For an existing customer, single addresses are also sent to the server on
 * their own.
 */
import { codeOptions, customers, dictionary, yesNo } from '@/api/lookups'
import { get, getList, path, send } from '@/api/requests'
import { blankIfZero } from '@/common/json'
import { round } from '@/common/money'
import { idNumber, isSame, sortByNewest } from '@/common/options'
import { noDocument } from '@/common/request'
import { settings } from '@/common/settings'
import { levelOf } from '@/business/credit/levels'
import { getSalesUsers } from '@/business/salesAreas'
import type { Field, Id, Option, Page } from '@/documents/shapes'
import { isOnlyPlace, movedTo, sentAddress, type Address } from './addresses'
import { usageOf, usagesIn, type Usage } from './customerInfo'
import { genres, owners, products, sizes } from './customerCodes'
import { districts, type Place } from './places'

/**
 * One flat document with the fields of the user and of the account, plus lists of addresses and
 * products. The id is the user's; userAccountId keeps the account's id, because both are called id
 * in the reply.
 */
interface Customer extends Place {
  id?: Id
  userAccountId?: Id
  initCreditCapacity?: number
  /** 0 for a customer that signs contracts, 3 for a unit that only uses the goods of such a customer. */
  userIdentity: Id
  partnerUserId: Id
  partnerName: string
  companyname: string
  companyReferred: string
  mobile: string
  nickname: string
  industryType: string
  salesArea: string
  salesId: Id
  salesName: string
  username: string
  password?: string
  customerLevel: Id
  lineCreditCapacitySurplus?: number
  addressList: Address[]
  productTypes: string
  expandDto: Usage[]
  customerType: Id
  customerGenre: string
  beListed: Id
  enterpriseSize: Id
  heightLimit: Id
}

interface Reply {
  user?: Partial<Customer>
  userAccount?: Partial<Customer>
  addressList?: Address[]
  partnerCompany?: { companyName?: string }
  salesName?: string
  /**
   * Takes its type from the function that reads it, so the two can't drift apart.
   */
  expandDto?: Parameters<typeof usagesIn>[0]
}
/**
 * The user's fields are spread after the account's and win where both have the same name, such as
 * id. That is why the account's id is stored separately. The partner's id is blanked when it is 0,
 * the value that saving writes for "no partner", so that the required choice counts as unfilled.
 * The ticked products are derived from the usage lines: lines for products 1 and 2 give "1,2". A
 * reply without a user ends in an error rather than an empty form.
 */
async function load(id: string): Promise<Customer> {
  const reply = await get<Reply>(path`datamanager/customer/${id}`)
  if (!reply.user) throw noDocument()
  const usages = usagesIn(reply.expandDto)
  return {
    ...reply.userAccount,
    ...reply.user,
    userAccountId: reply.userAccount?.id,
    partnerUserId: blankIfZero(reply.user.partnerUserId),
    partnerName: reply.partnerCompany?.companyName ?? '',
    salesName: reply.salesName ?? '',
    addressList: reply.addressList ?? [],
    productTypes: usages.map(({ productType }) => productType).join(','),
    expandDto: usages.map(usage => ({ ...usage, monthUsage: usageOf(usage) })),
  } as Customer
}

/**
 * Only identity 3 is a unit. Any other value, also a missing one, makes the customer a party to
 * contracts.
 */
const isUnit = ({ userIdentity }: Customer) => isSame(userIdentity, 3)
const isParty = (doc: Customer) => !isUnit(doc)

/**
 * Explanations for the codes of the company sizes. The keys must match those in the table of
 * sizes.
 */
const sizeRules: Record<string, string> = {
  1: '员工人数≥1000人或营业收入≥4亿元',
  2: '员工人数≥300人或营业收入≥2000万元',
  3: '员工人数≥20人或营业收入≥300万元',
  4: '员工人数＜20人或营业收入＜300万元',
}

/** The salespeople who work for the manager of a sales area. */
async function salesPeople(salesArea: string): Promise<Option[]> {
  // An area may have several managers in the list; the last one counts. The salespeople are then
  // those whose bossId is that manager's user id.
  const { salesmanager = [], sales = [] } = await getSalesUsers()
  const manager = salesmanager.filter(person => isSame(person.salesArea, salesArea)).at(-1)
  return sales
    .filter(({ bossId }) => isSame(bossId, manager?.userId))
    .map(({ userId, nickName }) => ({ value: userId, label: nickName }))
}

/** The common part of the fields for a district. The record of an option also has the province and the city. */
const district = {
  key: 'areaId',
  kind: 'choice',
  placeholder: '请选择省市区',
  options: districts,
  nameKey: 'addressName',
} as const

/** The lines for the ticked products. A product that was ticked before keeps its line. */
const usagesOf = (types: string, oldUsages: Usage[]): Usage[] =>
  Object.keys(products)
    .filter(type => types.split(',').includes(type))
    .map(
      type =>
        oldUsages.find(({ productType }) => isSame(productType, type)) ?? {
          productType: Number(type),
          monthUsage: '',
          basicType: '',
        },
    )

/**
 * The number is required of a contract customer but optional for a using unit.
 */
const phone = (key: 'mobile' | 'username', label: string): Field<Customer> => ({
  key,
  label,
  kind: 'phone',
  required: isParty,
})

/** The customer in the form that the server stores. Only a new one gets the first password. */
async function record({ addressList, expandDto, ...doc }: Customer) {
  const { id, provinceId, cityId, areaId, userAccountId } = doc
  // Only these fields of the document reach the user record, and a missing one is sent as empty
  // text. A new field of the form that belongs to the user is not stored until its key is listed
  // here.
  const keys = [
    'companyname', 'companyReferred', 'nickname', 'mobile', 'industryType', 'username', 'partnerUserId', 'salesArea',
    'salesId', 'userIdentity', 'customerType', 'customerGenre', 'beListed', 'enterpriseSize', 'heightLimit',
    'customerLevel',
  ] as const // prettier-ignore
  const defaults = { enabled: 1, isTerm: 0, parentId: 0, receiveSms: 1, userType: 1 }
  // Values that the form doesn't show. A loaded value takes precedence, and since only null and
  // undefined are replaced, a stored 0 survives: a customer with enabled 0 is not switched back to
  // 1 by an edit.
  const hiddenFields = Object.fromEntries(
    Object.entries(defaults).map(([key, value]) => [key, (doc as Record<string, unknown>)[key] ?? value]),
  )
  // The order inside the user matters: partnerUserId comes after the listed keys to replace their
  // empty text with 0. The ids of user and account are added only for an existing customer. The
  // district is sent as JSON text for the user, but as a plain array for each address. Amounts go
  // out as text with two decimals, so 5 becomes "5.00".
  return {
    user: {
      ...hiddenFields,
      ...Object.fromEntries(keys.map(key => [key, doc[key] ?? ''])),
      partnerUserId: doc.partnerUserId || 0,
      regionJson: JSON.stringify([provinceId, cityId, areaId]),
      ...(id && { id }),
      password: id ? doc.password : settings.initialCustomerPassword || undefined,
    },
    userAccount: {
      initCreditCapacity: doc.initCreditCapacity ?? 0,
      ...{ lineCreditCapacity: 0, lineCreditTotal: 0, remainAmount: 0, repaymentNumber: 0, status: 0 },
      ...(id && { id: userAccountId }),
    },
    addressList: (await Promise.all(addressList.map(sentAddress))).map(address => ({
      ...address,
      addressJson: [address.provinceId, address.cityId, address.areaId],
    })),
    expandDto: expandDto.map(({ productType, monthUsage, basicType }) => ({
      productType: Number(productType),
      monthUsage: round(monthUsage).toFixed(2),
      basicType,
    })),
    operationType: 0,
    subUserIds: [],
  }
}

/**
 * A contract customer with its units, which have the same shape. One level of units is read.
 */
interface Party {
  userId: Id
  customerName: string
  subUsers?: Party[]
}
/** Loads the customers that the user may see, with their units, the newest first. */
async function newestRecords(): Promise<Partial<Customer>[]> {
  // A single request for up to a thousand contract customers; their units come inside them.
  const query = { pageNum: 1, pageSize: 1000 }
  const parties = await getList<Party>('datamanager/customer/getUserListForAppByPage', query)
  // Puts each customer before its own units in one flat list. A customer without units contributes
  // just itself. Afterwards the ids and names are renamed to the fields of the form's document.
  const customers = parties.flatMap(({ subUsers = [], ...party }) => [party, ...subUsers])
  return sortByNewest(
    customers.map(({ userId, customerName }) => ({ id: userId, companyname: customerName })),
  )
}

/** Whether the server still has an address. After a lost reply it may be deleted already. */
const hasAddress = async (userId: Id, address: Id) =>
  (await load(String(userId))).addressList.some(({ id }) => isSame(id, address))

/** The form for a new customer, or for an existing one, whose addresses can also be saved and deleted one by one. */
export const customerForm = (userId?: Id): Page<Customer> => ({
  title: ({ companyname }) => (userId ? companyname : '添加客户'),
  // A new customer starts as a contract customer with level 1. The usage list has to exist from
  // the start, because ticking a product searches it for earlier lines.
  initial: () => ({ userIdentity: 0, customerLevel: 1, expandDto: [] }),
  load,
  sections: [
    {
      title: '基本信息',
      rows: [
        {
          key: 'userIdentity',
          kind: 'radio',
          options: codeOptions({ 0: '合同主体', 3: '使用单位' }),
          hint: doc => (isUnit(doc) ? '非合同主体,仅使用剂种' : '与公司签订合同的主体'),
        },
        {
          key: 'partnerUserId',
          label: '合同主体',
          kind: 'choice',
          required: true,
          when: isUnit,
          options: customers,
          nameKey: 'partnerName',
        },
        { key: 'companyname', label: '公司名称', kind: 'text', max: 40, required: true },
        { key: 'companyReferred', label: '公司简称', kind: 'text', max: 20, required: true },
        phone('mobile', '联系方式'),
        { key: 'nickname', label: '联系人', kind: 'text', max: 20, marked: isParty },
        {
          key: 'industryType',
          label: '所属行业',
          kind: 'choice',
          required: true,
          // Wrapped in a function so that the lookup runs when the options are asked for, not when
          // the page is built.
          options: () => dictionary('industry_type'),
        },
        {
          ...district,
          label: '所在区域',
          required: '请选择所在区域',
          // Choosing the customer's district also passes the first address through movedTo, since
          // index 0 is falsy. Later addresses are left as they are.
          fills: (place: Place, { addressList }: Customer) => ({
            ...place,
            addressList: addressList.map((address, index) => (index ? address : movedTo(place, address))),
          }),
        },
        {
          key: 'salesArea',
          label: '销售区域',
          kind: 'choice',
          required: true,
          options: () => dictionary('sales_area'),
        },
        {
          key: 'salesId',
          label: '销售经理',
          kind: 'choice',
          marked: true,
          after: 'salesArea',
          // The choices depend on the area, which is why this field is declared to come after
          // salesArea.
          options: ({ salesArea }) => salesPeople(salesArea),
          nameKey: 'salesName',
          none: '该区域暂无销售经理',
        },
        {
          ...phone('username', '下单账号'),
          marked: true,
          // A using unit may leave this empty, because it needs an account only if it places
          // orders itself.
          placeholder: (doc: Customer) => `${isUnit(doc) ? '若使用单位自己下单，' : ''}请输入下单账号`,
        },
        {
          label: '密码',
          marked: true,
          value: () => settings.initialCustomerPassword,
          // Shown only while adding, as the first password is used only for a new customer.
          when: () => !userId,
          none: '由管理员设置',
        },
        {
          key: 'customerLevel',
          label: '初始信用等级',
          kind: 'radio',
          required: '请选择信用等级',
          options: [{ value: 1, label: levelOf(1)!.short }],
          // Level 1 is the single choice for a new contract customer. An existing one gets the
          // read-only row below instead, so the two rows never appear together.
          when: doc => !userId && isParty(doc),
        },
        {
          label: '客户等级',
          marked: true,
          value: ({ customerLevel }) => levelOf(customerLevel)?.short,
          when: doc => userId && isParty(doc),
          none: '-',
        },
        {
          label: '剩余吨数',
          marked: true,
          value: 'lineCreditCapacitySurplus',
          unit: '吨',
          when: doc => userId && isParty(doc),
        },
      ],
    },
    {
      title: '收货地址',
      rows: [
        {
          key: 'addressList',
          kind: 'lines',
          // A using unit must have a complete address, and the text is the message for a missing
          // one. For a contract customer this is false, so addresses are optional.
          required: doc => isUnit(doc) && '请填写完整的收货地址信息',
          addText: '新增地址',
          growsUpwards: '请先填写完整的收货地址',
          isBlank: isOnlyPlace,
          remove: {
            needs: [],
            // An address without an id was never stored, so it is removed without a question, a
            // request or a message.
            question: ({ id }) => (id ? '确定删除该收货地址吗？' : ''),
            // Looks on the server first, so that a second try after a lost reply doesn't delete an
            // address that is already gone. The user id is present here, because an address gets
            // its id only from a stored customer.
            async run({ id }) {
              if (id && (await hasAddress(userId!, id)))
                await send(`DELETE ${path`datamanager/address/${id}`}`)
            },
            done: ({ id }) => (id ? '删除成功' : ''),
          },
          rows: [
            {
              ...district,
              label: '收货地址',
              required: '请选择收货地址省市区',
              // Picking a district for the address itself marks it as no longer being at the
              // customer's own place.
              fills: (place: Place) => ({ ...place, isAtCustomer: false }),
            },
            { key: 'address', label: '详细地址', kind: 'area', max: 100, required: true },
            { key: 'name', label: '联系人', kind: 'text', required: true },
            { key: 'mobile', label: '联系电话', kind: 'text', max: 20, required: true },
            {
              label: '保存',
              // Single addresses can be saved only once the customer exists. Those of a new
              // customer are sent along with the whole form.
              when: () => userId,
              missing: '请填写完整的收货地址',
              question: '确定保存该收货地址吗？',
              // An address with an id is updated with PUT, one without is created with POST. Only
              // the reply to POST is used as an id. Returning it matters: with the id, the next
              // save updates the same address instead of creating another, and removing it reaches
              // the server.
              async run(address) {
                const body = { ...(await sentAddress(address)), userId: idNumber(userId!) }
                const newId = await send<Id>(`${address.id ? 'PUT' : 'POST'} datamanager/address`, body)
                return { id: address.id ?? newId }
              },
              done: '保存成功',
            },
          ],
        },
      ],
    },
    {
      title: '月基准',
      notes: [
        '说明',
        '1、新增加的客户必须设置以下信息。',
        '2、是否按框架处理，一般指签署的定量合同，每月签署一份可视为按框架处理，否则定量合同就是信用量，不能增加。',
        '3、因涉及信用评价体系，填写后仅能在剂种下单页面进行调整。',
      ],
      rows: [
        {
          key: 'productTypes',
          label: '剂种类型',
          kind: 'tags',
          options: codeOptions(products),
          // Ticking products rebuilds the usage lines. With "1" changed to "1,2" the first line
          // keeps its amount and an empty second one is added. Unticking a product drops its line,
          // so its amount is lost even if it is ticked again.
          fills: (types: Id, { expandDto }) => ({ expandDto: usagesOf(String(types), expandDto) }),
        },
        {
          key: 'expandDto',
          kind: 'lines',
          fixed: true,
          heading: ({ productType }) => products[productType],
          rows: [
            {
              key: 'monthUsage',
              label: '月使用量',
              kind: 'number',
              unit: '吨',
              placeholder: '请输入月使用量',
              // Names the product in the message, since several lines can have the same field
              // empty.
              required: ({ productType }) => `请填写「${products[productType]}」月使用量`,
              padded: true,
            },
            {
              key: 'basicType',
              label: '按框架处理',
              kind: 'radio',
              options: codeOptions({ 1: '是', 2: '否' }),
              required: ({ productType }) => `请选择「${products[productType]}」是否按框架处理`,
            },
          ],
        },
      ],
    },
    {
      title: '其他信息',
      rows: [
        {
          key: 'customerType',
          label: '股东构成',
          kind: 'radio',
          required: true,
          options: codeOptions(owners),
        },
        {
          key: 'customerGenre',
          label: '客户类型',
          kind: 'tags',
          required: true,
          options: codeOptions(genres),
        },
        {
          key: 'beListed',
          label: '上市公司',
          kind: 'radio',
          required: '请选择是否为上市公司',
          options: yesNo,
        },
        {
          key: 'enterpriseSize',
          label: '企业规模',
          kind: 'radio',
          required: true,
          options: codeOptions(sizes),
          // Before a size is chosen there is no rule to find, and the hint is empty.
          hint: ({ enterpriseSize }) => sizeRules[enterpriseSize] ?? '',
        },
        { key: 'heightLimit', label: '是否限高', kind: 'radio', required: '请选择是否限高', options: yesNo },
      ],
    },
  ],
  actions: [
    {
      label: '保 存',
      question: `是否确认${userId ? '修改' : '添加'}客户？`,
      // Discards the server's reply, so nothing from it is handed back as changed fields, unlike
      // the saving of a single address.
      run: async doc => void (await send('POST datamanager/customer', await record(doc))),
      done: '保存成功',
    },
  ],
  leave: '/pages/customer/customer',
  newestRecords,
  // The list lacks the customers of other salespeople.
  hidesRecords: true,
})
