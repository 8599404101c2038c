/*
 * Loads a customer and describes the read-only page with its basic information. The reply is
 * flattened into one document, whose usages are first brought into a uniform list because the
 * server sends them in two shapes. The rows then turn codes into names and choose what to show for
 * a contract customer or a using unit. The functions that read usages also serve the form for
 * editing customers, so a change to them affects both pages.
 */
import { ref } from 'vue'
import { get, path } from '@/api/requests'
import { currency, round } from '@/common/money'
import { isSame } from '@/common/options'
import { levelTag } from '@/business/credit/levels'
import { dial } from '@/device/call'
import type { Id, Page } from '@/documents/shapes'
import { genres, owners, products, sizes } from './customerCodes'

export interface Usage {
  productType: Id
  monthUsage?: Id
  basicType?: Id
}
interface CustomerInfo {
  userIdentity: Id
  companyname: string
  companyReferred: string
  partnerName?: string
  mobile: string
  nickname: string
  username: string
  industryTypeName: string
  salesAreaName: string
  managerName: string
  salesName: string
  customerLevel: Id
  lineCreditCapacitySurplus: number
  customerType: Id
  customerGenre: string
  beListed: Id
  enterpriseSize: Id
  heightLimit: Id
  usages: Usage[]
  addresses: { detailAddress: string; name: string; mobile: string }[]
}
/**
 * The usages come either as a list with one record per product, or as one record whose
 * productTypes names several products, separated by commas.
 */
interface Reply {
  user?: Partial<CustomerInfo>
  userAccount?: Partial<CustomerInfo>
  addressList?: CustomerInfo['addresses']
  partnerCompany?: { companyName?: string }
  industryName?: string
  salesArea?: string
  salesManagerName?: string
  salesName?: string
  expandDto?: Usage[] | (Omit<Usage, 'productType'> & { productTypes?: string })
}

/**
 * Only identity 0 counts as a contract customer. A missing identity becomes NaN and is treated as
 * a unit, so the partner row is shown and the credit rows are hidden.
 */
const isParty = ({ userIdentity }: CustomerInfo) => Number(userIdentity) === 0
/**
 * Everything but 1 reads as 否, including a missing value.
 */
const yes = (value: Id) => (isSame(value, 1) ? '是' : '否')

/** The usage of each product, powder first. Some replies have a single record for all products. */
export function usagesIn(reply: Reply['expandDto']): Usage[] {
  // Products without a known name are left out. The filter also makes a new array, so the sorting
  // doesn't reorder the reply itself.
  if (Array.isArray(reply)) {
    return reply
      .filter(({ productType }) => products[productType])
      .sort((first, second) => Number(first.productType) - Number(second.productType))
  }
  // Repeats the single record for each of its products: "1,2" gives two usages with the same
  // amount and the same basicType. Blank parts are skipped, so a missing record or an empty text
  // gives an empty list. Codes are not checked against the known products here.
  const types = String(reply?.productTypes ?? '').split(',')
  return types.flatMap(type => (type.trim() ? [{ ...reply, productType: type.trim() }] : []))
}

/** The tons with two decimals, as the form shows them. Nothing if there is no number. */
export const usageOf = ({ monthUsage }: Usage) =>
  monthUsage === '' || !Number.isFinite(Number(monthUsage ?? NaN)) ? '' : round(monthUsage).toFixed(2)

/**
 * The names at the top of the reply are set after the spreads, so they replace fields of the same
 * name in the user or the account, even when they are undefined.
 */
async function loadCustomer(id: string): Promise<CustomerInfo> {
  const reply = await get<Reply>(path`datamanager/customer/${id}`)
  return {
    ...reply.userAccount,
    ...reply.user,
    partnerName: reply.partnerCompany?.companyName,
    industryTypeName: reply.industryName,
    salesAreaName: reply.salesArea,
    managerName: reply.salesManagerName,
    salesName: reply.salesName,
    usages: usagesIn(reply.expandDto),
    addresses: reply.addressList ?? [],
  } as CustomerInfo
}

/**
 * Shared by all callers and therefore not to be changed in place. The first section has no title
 * because useCustomerInfo adds it.
 */
const customerInfo: Page<CustomerInfo> = {
  readonly: true,
  sections: [
    {
      rows: [
        { label: '合同主体', value: 'partnerName', when: doc => !isParty(doc) },
        { label: '公司简称', value: 'companyReferred' },
        { label: '联系方式', value: 'mobile' },
        { label: '联系人', value: 'nickname' },
        { label: '所属行业', value: 'industryTypeName', none: '' },
        { label: '所属区域', value: 'salesAreaName', none: '' },
        { label: '销售总监', value: 'managerName', none: '', strong: true },
        { label: '销售经理', value: 'salesName' },
        { label: '下单账号', value: 'username', none: '-', strong: true },
        {
          label: '客户等级',
          value: ({ customerLevel }) => levelTag(customerLevel),
          kind: 'tag',
          none: '',
          when: isParty,
        },
        {
          label: '剩余吨数',
          value: ({ lineCreditCapacitySurplus }) => `${currency(lineCreditCapacitySurplus)}吨`,
          when: isParty,
        },
      ],
    },
    {
      title: '月基准',
      rows: [
        {
          key: 'usages',
          kind: 'lines',
          // The general word is needed for usages from a single record, which may carry a code
          // without a name.
          heading: ({ productType }) => products[productType] ?? '剂种',
          rows: [
            { label: '月使用量', value: usageOf, unit: '吨', none: '-' },
            {
              label: '按框架处理',
              // The code may be text or a number, so it is converted before the lookup. A missing
              // or unknown code finds nothing, and the row falls back to its dash.
              value: ({ basicType }) => ({ 1: '是', 2: '否' })[Number(basicType)],
              none: '-',
            },
          ],
        },
      ],
    },
    {
      title: '收货地址',
      rows: [
        {
          key: 'addresses',
          kind: 'lines',
          rows: [
            { label: '收货地址', value: 'detailAddress' },
            { label: '联系人', value: 'name' },
            {
              label: '联系电话',
              value: 'mobile',
              kind: 'phone',
              open: ({ mobile }) => dial(mobile),
            },
          ],
        },
      ],
    },
    {
      title: '其他信息',
      none: '',
      rows: [
        { label: '股东构成', value: ({ customerType }) => owners[customerType] },
        {
          label: '客户类型',
          // The codes are stored as one text: "3,1" becomes 代理商、使用单位. The names follow the order
          // of the table, not that of the text, and unknown codes disappear. A null is read as no
          // codes.
          value: ({ customerGenre }) =>
            Object.keys(genres)
              .filter(code =>
                String(customerGenre ?? '')
                  .split(',')
                  .includes(code),
              )
              .map(code => genres[code])
              .join('、'),
        },
        { label: '上市公司', value: ({ beListed }) => yes(beListed) },
        { label: '企业规模', value: ({ enterpriseSize }) => sizes[enterpriseSize] },
        { label: '是否限高', value: ({ heightLimit }) => yes(heightLimit) },
      ],
    },
  ],
}

/** The page with a customer's basic information, and the name that it has loaded. */
export function useCustomerInfo(title?: string) {
  // Empty until a load succeeds; a failed load leaves the name as it was.
  const name = ref('')
  async function load(id: string) {
    const customer = await loadCustomer(id)
    name.value = customer.companyname
    return customer
  }
  // Copies the first section to give it the caller's title, so pages with different titles don't
  // affect each other through the shared description.
  const [first, ...others] = customerInfo.sections
  return { name, info: { ...customerInfo, load, sections: [{ ...first, title }, ...others] } }
}
