/*
 * Describes the list, the form and the detail page for what a factory used and made in a day. The
 * form doesn't work on the stored shape: `load` turns `inventoryList` into `agents` and keeps the
 * reply as `received`, and saving turns `agents` back into `inventoryList`. `received` is needed
 * until then, as `sentQuantity` compares each quantity with it. The detail page shows the stored
 * shape directly.
 */
import { getById, getRows, newestFirst, send } from '@/api/requests'
import { isNone } from '@/components/fields/fields'
import type { Field, Id, List, Page } from '@/documents/shapes'
import { open } from '@/host'
import { agentAmounts, agentRows, difference, productOf, type AgentAmount } from './agents'
import { ownFactory, ownForm, productName } from './factory'
import { dayOf, listWith, periodFilter } from './periods'

/**
 * The form's fields, the detail page's rows and the quantities sent are all derived from this
 * object and follow its order. The start of a key matters too: those that begin with `auxiliary`
 * are optional in the form.
 */
const used = {
  engineeringWater: '水',
  engineeringElectricity: '电',
  engineeringGas: '燃气/煤气',
  auxiliaryAgent1: '添加剂1#',
  auxiliaryAgent2: '添加剂2#',
  auxiliaryAgent3: '添加剂3#',
  auxiliaryAgent4: '添加剂4#',
  auxiliaryAgent5: '添加剂5#',
  auxiliaryAgent6: '添加剂6#',
  materialConsumption: '石灰石',
}
type Quantity = keyof typeof used
const quantities = Object.entries(used) as [Quantity, string][]

interface StoredProduction extends Partial<Record<Quantity, Id | null>> {
  id?: Id
  productionDate: string
  remark?: string
  inventoryList?: { productCode: string; dictLabel?: string; inventoryProductTanker?: number | null }[]
}
/** What a factory used and made in one day. */
export interface Production extends Omit<StoredProduction, 'inventoryList'> {
  /**
   * Takes the place of `inventoryList` while the form is open.
   */
  agents: AgentAmount[]
  /** Its quantities as they came. */
  received?: StoredProduction
}

const requests = 'datamanager/productionrecord'
/**
 * `query` is spread last, so it can override the sorting.
 */
const listed = (query: object) => getRows<StoredProduction>(`${requests}/list`, { ...newestFirst, ...query })
/**
 * `isNone` is asked first because `Number` makes 0 of null, which would then read as "0.00". The
 * result is undefined for whatever isn't a number, so that a row can show its `none` instead; 3
 * becomes "3.00".
 */
const fixed = (value: unknown) =>
  isNone(value) || isNaN(Number(value)) ? undefined : Number(value).toFixed(2)

export const productions: List<StoredProduction> = {
  title: '生产记录',
  rows: [
    { label: '生产日期', value: 'productionDate', none: '-' },
    { label: '石灰石', value: doc => fixed(doc.materialConsumption), none: '-' },
    { label: '成品', value: doc => fixed(productOf(doc.materialConsumption)) },
    {
      label: '水/电/燃、煤气',
      // Each part gets its own "-", since the joined text is never empty and the row's `none`
      // couldn't step in. With 12, no figure and 3.5 it reads "12.00/-/3.50".
      value: doc =>
        [doc.engineeringWater, doc.engineeringElectricity, doc.engineeringGas]
          .map(value => fixed(value) ?? '-')
          .join('/\u200b'), // a line may end there
    },
  ],
  filters: [periodFilter],
  initial: () => dayOf(),
  pageSize: 20,
  endAfter: 20,
  request: listed,
  open: ({ id }) => open('/pages/ProductionRecord/detail', { id }),
  get add() {
    return ownForm('/pages/ProductionRecord/add')
  },
}

const quantity = ([key, label]: [Quantity, string]): Field<Production> => ({
  key,
  label,
  kind: 'number',
  padded: true,
  placeholder: '请输入',
  required: !key.startsWith('auxiliary'),
})
/** Quantities are sent as texts with two decimals; what nobody has changed goes back as it came. */
function sentQuantity(quantity: unknown, received: unknown) {
  // Comes before the comparison: on a new record an untouched quantity and the missing `received`
  // are both undefined, and null has to be sent, not undefined.
  if (isNone(quantity)) return null
  // Strict equality keeps the stored precision: an untouched "12.3456" goes back as it is and not
  // as "12.35", while a quantity changed to 7 is sent as "7.00".
  return quantity === received ? received : Number(quantity).toFixed(2)
}
/**
 * The text of the difference between the agents and the limestone used, or something falsy. The
 * hint under the agents and the question before saving both rely on it.
 */
const warning = ({ agents, materialConsumption }: Production) => difference(agents, materialConsumption)
const marked = (doc: Production) => warning(doc) && `⚠ ${warning(doc)}`

export const production: Page<Production> = {
  title: ({ id }) => (id ? '编辑生产记录' : '新增生产记录'),
  initial: async () => ({ agents: await agentAmounts(ownFactory(), 'made') }),
  async load(id) {
    const received = await getById<StoredProduction>(requests, id)
    // The list is taken out of what the form edits, but `received` still holds the whole reply.
    const { inventoryList = [], ...stored } = received
    // Amounts by product code: lines A with 5 and B with null give { A: 5, B: null }. If a code
    // occurs twice, its last line counts.
    const made = Object.fromEntries(
      inventoryList.map(line => [line.productCode, line.inventoryProductTanker]),
    )
    return { ...stored, agents: await agentAmounts(ownFactory(), 'made', made), received }
  },
  // Asks for up to ten records of the user's factory for the day in the form.
  newestRecords: async ({ productionDate }) =>
    (await listed({ factoryId: ownFactory(), ...dayOf(productionDate), pageNum: 1, pageSize: 10 })).rows,
  sections: [
    {
      title: '基本信息',
      rows: [
        { key: 'productionDate', label: '生产日期', kind: 'date', required: true },
        ...quantities.map(quantity),
        { label: '成品', value: doc => fixed(productOf(doc.materialConsumption)), tone: () => 'info' },
      ],
    },
    {
      title: '剂种数量',
      // A length of 0 is falsy, so without agents the whole section is left out.
      when: ({ agents }) => agents?.length,
      rows: [agentRows({ unit: '吨', padded: true, hint: marked })],
    },
    { title: '备注', rows: [{ key: 'remark', kind: 'area', max: 300 }] },
  ],
  actions: [
    {
      label: '保 存',
      // A difference doesn't prevent saving. It takes the place of the usual question, and the
      // user may still confirm.
      question: doc =>
        warning(doc) ? `${warning(doc)}，确定要提交吗？` : '请检查填写是否正确，提交后无法修改。',
      // `doc` is left with the quantities, which are picked by the keys of `used`; `received` is
      // only compared and never sent. Agents without an amount are dropped, while an amount of 0
      // keeps its line but goes out as null. So none, 0 and 2.5 give two lines, with null and 2.5.
      run: ({ id, productionDate, remark, agents, received, ...doc }) =>
        send(id ? `PUT ${requests}/updateWithInventory` : `POST ${requests}/addWithInventory`, {
          id,
          factoryId: ownFactory(),
          productionDate,
          ...Object.fromEntries(quantities.map(([key]) => [key, sentQuantity(doc[key], received?.[key])])),
          inventoryList: agents
            .filter(({ amount }) => !isNone(amount))
            .map(({ id: productCode, amount }) => ({
              productCode,
              inventoryProductTanker: Number(amount) || null,
            })),
          remark,
        }),
      done: ({ id }) => (id ? '编辑成功' : '新增成功'),
      waiting: '保存中...',
    },
  ],
  // Goes back to the list with the saved day as its period.
  leave: ({ productionDate }) => listWith('/pages/ProductionRecord/index', dayOf(productionDate)),
}

export const productionDetail: Page<StoredProduction> = {
  title: '生产记录详情',
  readonly: true,
  // The reply is shown unconverted, so its rows read `inventoryList` and not `agents`.
  load: id => getById(requests, id),
  sections: [
    {
      title: '基本信息',
      none: '-',
      rows: [
        { label: '生产日期', value: 'productionDate' },
        ...quantities.map(([key, label]) => ({
          label: label.replace('/', ''),
          // A quantity of 0 counts as not used and shows the section's "-", whereas the list shows
          // it as "0.00".
          value: (doc: StoredProduction) => (Number(doc[key]) ? fixed(doc[key]) : undefined),
        })),
        { label: '成品估算', value: doc => fixed(productOf(doc.materialConsumption)), tone: () => 'info' },
      ],
    },
    {
      title: '剂种数量',
      rows: [
        {
          key: 'inventoryList',
          kind: 'lines',
          fixed: true,
          rows: [
            {
              label: ({ dictLabel, productCode }) => productName(dictLabel || productCode),
              // The unit is always appended, so a missing amount needs its own "-" here.
              value: ({ inventoryProductTanker }) => `${fixed(inventoryProductTanker) ?? '-'} 吨`,
            },
          ],
        },
      ],
    },
    { title: '备注', rows: [{ value: 'remark', kind: 'block' }] },
  ],
}
