import { getList, getRows } from '@/api/requests'
import type { Id, List, Option } from '@/documents/shapes'
import { openSheet } from '@/documents/sheet'
import { unlessLeft } from '@/host'

/** The price that a customer should pay for a ton with its delivery, and the price in its latest contract. */
interface GuidePrice {
  id: Id
  userName: string
  subUserName?: string
  guidePrice?: Id
  factoryName?: string
  contractPrice?: Id
}

interface Party {
  customerName?: string
  companyname?: string
  userId?: Id
  id?: Id
  subUsers?: Party[]
}
const nameOf = ({ customerName, companyname }: Party) => customerName || companyname || ''
/** The option for a customer. Its units stand on the second line, so that a search for a unit finds the customer. */
const asOption = (party: Party): Option => ({
  value: party.userId || party.id || '',
  label: nameOf(party),
  detail: party.subUsers?.map(nameOf).join('、'),
})

const path = 'datamanager/guidePrice'
const type = 'app'

/** The customers to choose from. The first option shows the prices of all again. */
export const customerOptions = async (): Promise<Option[]> => [
  { value: '', label: '全部客户' },
  ...(await getList<Party>(`${path}/getGuidePriceCustomerList`, { type })).map(asOption),
]

export const guidePrices: List<GuidePrice> = {
  title: '到厂指导价',
  heading: 'userName',
  tag: ({ guidePrice }) => (guidePrice ? { label: `指导价 ${guidePrice}`, tone: 'info' } : undefined),
  rows: [
    { value: 'subUserName' },
    {
      value: ({ factoryName }) => `${factoryName ?? ''}Veltora发货`,
      when: ({ factoryName, contractPrice }) => factoryName || contractPrice,
    },
    { label: '最新合同价', value: 'contractPrice' },
  ],
  always: { userId: '', type },
  pageSize: 20,
  request: query => getRows(`${path}/list`, query),
}

/** Shows the latest explanation of the prices, if there is one. */
export async function openPriceNote() {
  const notes = getList<{ description?: string }>('datamanager/factoryPrice/factoryPriceList')
  const [note] = (await unlessLeft(notes)) ?? []
  if (!note) return
  await openSheet<{ description?: string }>({
    title: '调整说明',
    readonly: true,
    initial: () => note,
    sections: [{ rows: [{ value: 'description', kind: 'html', none: '暂无数据' }] }],
  })
}
