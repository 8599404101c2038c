import { isSame } from '@/common/options'
import { shallowRef } from 'vue'
import { optionsFrom, cached } from '@/api/lookups'
import { get, getById, getList, getRows, path, send } from '@/api/requests'
import { isLost } from '@/common/request'
import { settings } from '@/common/settings'
import { treesOf } from '@/common/trees'
import { useKept } from '@/composables/useKept'
import type { Field, Id, List, Option, Page } from '@/documents/shapes'
import { open } from '@/host'

/** Goods that the company buys. On a requisition they have an amount. */
export interface Goods {
  id: Id
  productCode?: string
  productName: string
  unit?: string
  spec?: string
  material?: string
  description?: string
  amount?: Id
}
export const descriptionOf = ({ spec, material, description }: Partial<Goods>) =>
  [spec, material, description].filter(Boolean).join('、')

/** Compares goods by their code, or by their id if they have no code yet. */
const isSameGoods = (first: Goods, second: Goods) =>
  first.productCode || second.productCode
    ? isSame(first.productCode, second.productCode)
    : isSame(first.id, second.id)
const without = (lines: Goods[], goods: Goods) => lines.filter(line => !isSameGoods(line, goods))
/** Adds goods to the chosen lines, or removes them if they were chosen already. */
export const toggle = (lines: Goods[], goods: Goods): Goods[] =>
  lines.some(line => isSameGoods(line, goods)) ? without(lines, goods) : [...lines, { ...goods, amount: '' }]
/** Puts changed goods into their line, which keeps its amount. */
export const update = (lines: Goods[], goods: Goods): Goods[] =>
  lines.map(line => (isSameGoods(line, goods) ? { ...line, ...goods, amount: line.amount } : line))

// --- Categories

interface Category {
  id: Id
  parentId?: Id
  categoryName: string
  /** The id of the kind of purchase for these goods. */
  programCategoryId?: Id
}
/** The categories that goods can belong to: those without categories below them. */
export async function goodsCategories(): Promise<Option[]> {
  const query = { delFlag: 0, pageNum: 1, pageSize: 1000 }
  const all = await optionsFrom('datamanager/productcategory/list', 'id', 'categoryName', query)
  type Branch = Category & { children?: Branch[] }
  const leavesOf = (branches: Branch[]): Branch[] =>
    branches.flatMap(branch => (branch.children?.length ? leavesOf(branch.children) : branch))
  return leavesOf(treesOf(all.map(({ record }) => record as Category)) as Branch[]).map(category => ({
    value: category.id,
    label: category.categoryName,
    record: category,
  }))
}
/** The kind of purchase for these categories. The first category counts. */
export async function purchaseKindOf(categoryIds = ''): Promise<Id | ''> {
  const [first] = categoryIds.split(',')
  if (!first) return ''
  const category = await cached(get<Partial<Category>>, path`datamanager/productcategory/${first}`)
  return category.programCategoryId ?? ''
}

// --- The catalogue of goods: users maintain it, and choose goods from it for a requisition

/** The lines of the requisition from which the user has opened the catalogue. */
export interface Selection {
  readonly lines: Goods[]
  change: (lines: Goods[]) => void
}
/** The lines that the requisition has handed over. After a reload they come from its draft with the name `kept`. */
export function useSelection(selection?: Selection, kept?: string): Selection | undefined {
  if (selection || !kept) return selection
  const { found, keep } = useKept<{ details?: Goods[] }>(kept)
  if (!found) return
  const lines = shallowRef(found.writing.details ?? [])
  return {
    get lines() {
      return lines.value
    },
    change(details) {
      lines.value = details
      keep({ ...found, writing: { ...found.writing, details } })
    },
  }
}

/** The parameters in the catalogue's address: the categories to choose from, and the kind of purchase. */
interface CatalogueParams {
  categoryId?: string
  programCategoryId?: string
  isReplaceName?: string
  /** The name of the requisition's draft on the phone. */
  kept?: string
}

export const catalogue = (
  { categoryId, programCategoryId, kept }: CatalogueParams,
  selection?: Selection,
): List<Goods> => {
  // New goods get one of the categories from which the user is choosing.
  const add = () =>
    open('/pages/product/detail', { categories: categoryId, programCategoryId, kept }, selection)
  const edit = (id: Id) => open('/pages/product/detail', { id, programCategoryId, kept }, selection)
  return {
    title: '货品列表',
    search: { key: 'productName', placeholder: '请输入货品名称' },
    pageSize: 10,
    note: selection && '仅显示已选择采购内容的货品数据,左滑可编辑',
    heading: 'productName',
    tag: goods =>
      selection?.lines.some(line => isSameGoods(line, goods))
        ? { label: `${goods.unit ?? ''} ✓`, tone: 'good' }
        : { label: goods.unit ?? '' },
    rows: [{ value: descriptionOf }],
    request: ({ programCategoryId: _, kept: __, ...query }) =>
      getRows('datamanager/apply/chooseProductList', query),
    open: goods => (selection ? selection.change(toggle(selection.lines, goods)) : edit(goods.id)),
    add,
    swiped: [
      { label: '编辑', run: ({ id }) => edit(id) },
      {
        label: '删除',
        question: '确认删除该货品？',
        async run(goods) {
          await send(`DELETE ${path`datamanager/product/${goods.id}`}`)
          selection?.change(without(selection.lines, goods))
        },
        done: '删除成功',
        danger: true,
      },
    ],
  }
}

// --- The form for goods. The server tells which fields it has.

type Product = Record<string, string>
interface Column {
  itemKey: string
  itemName: string
  showAdd: Id
}
/** Users don't enter codes and prices. */
const isEntered = ({ itemKey, showAdd }: Column) =>
  isSame(showAdd, 1) && !/productCode|rate|[Pp]rice|[Mm]oney/.test(itemKey)

const fieldOf = ({ itemKey, itemName }: Column): Field<Product> => {
  const isRequired = itemKey === 'productName' || itemKey === 'unit'
  return {
    key: itemKey,
    label: itemName,
    kind: isRequired ? 'text' : 'area',
    placeholder: `请输入${itemName}`,
    required: isRequired && (itemKey === 'unit' ? '请输入单位' : '请输入货品名称'),
  }
}

export async function productPage(
  { categories = '', programCategoryId }: Record<string, string>,
  selection?: Selection,
): Promise<Page<Product>> {
  const columns = await getList<Column>('datamanager/product/getProductHeadConfig', { programCategoryId })
  const categoryIds = categories.split(',').filter(Boolean)
  return {
    title: ({ id }) => (id ? '编辑货品' : '新增货品'),
    initial: async () => {
      const first = (await goodsCategories()).find(({ value }) => String(value) === categoryIds[0])
      return first ? { categoryId: String(first.value), categoryName: first.label } : {}
    },
    load: id => getById('datamanager/product', id),
    async newestRecords({ categoryId = '', productName = '' }) {
      const query = { pageNum: 1, pageSize: 1000, productName, categoryId }
      return (await getRows<Product>('datamanager/apply/chooseProductList', query)).rows
    },
    sections: [
      {
        rows: [
          {
            key: 'categoryId',
            label: '货品分类',
            kind: 'choice',
            required: '请选择货品分类',
            nameKey: 'categoryName',
            options: async () => {
              const all = await goodsCategories()
              return categoryIds.length ? all.filter(({ value }) => categoryIds.includes(String(value))) : all
            },
          },
          ...columns.filter(isEntered).map(fieldOf),
        ],
      },
    ],
    actions: [
      {
        label: '保 存',
        question: '是否确认保存该货品信息？',
        async run({ categories: _, kept: __, ...product }) {
          const method = product.id ? 'PUT' : 'POST'
          const sent = send(`${method} datamanager/product`, { delFlag: '0', ...product })
          // Also after a lost reply: if the save has arrived, it isn't sent again.
          await sent.catch((failure: unknown) => {
            if (!isLost(failure)) throw failure
          })
          if (product.id) selection?.change(update(selection.lines, product as unknown as Goods))
          await sent
        },
        done: '保存成功',
      },
    ],
    leave: '/pages/product/product',
  }
}

/** Whether goods of a project are shown under other names. `categoryIds` is one id, or several joined by ",". */
export const checkReplaceName = (projectId: number | string, categoryIds: number | string) =>
  settings.renamingProjects.split(',').includes(String(projectId)) &&
  String(categoryIds).split(',').includes(settings.additiveCategory)
