import { isSame } from '@/common/options'
import { shallowRef } from 'vue'
import { optionsFrom, cached } from '@/api/lookups'
import { get, getList, getRows, path, send } from '@/api/requests'
import { settings } from '@/common/settings'
import { treesOf } from '@/common/trees'
import { useKept } from '@/composables/useKept'
import type { Field, Id, List, Option, Page } from '@/documents/shapes'
import { open } from '@/host'

/** What the company buys; on a requisition with the amount that is asked for. */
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

/** Goods are known by their code, and those that have none yet by their id. */
const isAlike = (one: Goods, other: Goods) =>
  one.productCode || other.productCode ? isSame(one.productCode, other.productCode) : isSame(one.id, other.id)
const without = (chosen: Goods[], goods: Goods) => chosen.filter(each => !isAlike(each, goods))
/** A tap adds or takes away this one alone, whatever else is chosen. */
export const toggled = (chosen: Goods[], goods: Goods): Goods[] =>
  chosen.some(each => isAlike(each, goods)) ? without(chosen, goods) : [...chosen, { ...goods, amount: '' }]
/** A chosen line follows its record, and keeps its amount. */
export const renewed = (chosen: Goods[], goods: Goods): Goods[] =>
  chosen.map(each => (isAlike(each, goods) ? { ...each, ...goods, amount: each.amount } : each))

// --- Categories

interface Category {
  id: Id
  parentId?: Id
  categoryName: string
  /** The kind of purchase that it belongs to. */
  programCategoryId?: Id
}
/** Goods belong to the ends of the tree. */
export async function goodsCategories(): Promise<Option[]> {
  const query = { delFlag: 0, pageNum: 1, pageSize: 1000 }
  const all = await optionsFrom('datamanager/productcategory/list', 'id', 'categoryName', query)
  type Branch = Category & { children?: Branch[] }
  const ends = (branches: Branch[]): Branch[] =>
    branches.flatMap(branch => (branch.children?.length ? ends(branch.children) : branch))
  return ends(treesOf(all.map(({ record }) => record as Category)) as Branch[]).map(category => ({
    value: category.id,
    label: category.categoryName,
    record: category,
  }))
}
/** It follows from the first of them. */
export async function purchaseKindOf(categoryIds = ''): Promise<Id | ''> {
  const [first] = categoryIds.split(',')
  if (!first) return ''
  const category = await cached(get<Partial<Category>>, path`datamanager/productcategory/${first}`)
  return category.programCategoryId ?? ''
}

// --- The catalogue: a list to keep in order, and to choose from

/** The lines of the document that is being written beneath. */
export interface Selection {
  readonly lines: Goods[]
  change: (lines: Goods[]) => void
}
/** After a reload that document lives only in what the phone keeps of it, and is built again from there. */
export function useSelection(handed?: Selection, kept?: string): Selection | undefined {
  if (handed || !kept) return handed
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

/** What its address tells: the categories to choose from, and the kind of purchase. */
interface CatalogueParams {
  categoryId?: string
  programCategoryId?: string
  isReplaceName?: string
  /** The document that chooses, by the name under which the phone keeps it. */
  kept?: string
}

export const catalogue = (
  { categoryId, programCategoryId, kept }: CatalogueParams,
  selection?: Selection,
): List<Goods> => {
  // A new one belongs to what is being chosen from.
  const add = () =>
    open('/pages/product/detail', { categories: categoryId, programCategoryId, kept }, selection)
  const edit = (id: Id) => open('/pages/product/detail', { id, programCategoryId, kept }, selection)
  return {
    title: '货品列表',
    search: { key: 'productName', placeholder: '请输入货品名称' },
    heading: 'productName',
    tag: goods =>
      selection?.lines.some(each => isAlike(each, goods))
        ? { label: '✓ 已选', tone: 'good' }
        : { label: goods.unit ?? '' },
    rows: [{ value: descriptionOf }],
    request: ({ programCategoryId: _, kept: __, ...query }) =>
      getRows('datamanager/apply/chooseProductList', query),
    open: goods => (selection ? selection.change(toggled(selection.lines, goods)) : edit(goods.id)),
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

// --- One record; which fields it has is the server's to say

type Product = Record<string, string>
interface Column {
  itemKey: string
  itemName: string
  showAdd: Id
}
/** Codes and prices come from elsewhere. */
const isEntered = ({ itemKey, showAdd }: Column) =>
  isSame(showAdd, 1) && !/productCode|rate|[Pp]rice|[Mm]oney/.test(itemKey)

const fieldOf = ({ itemKey, itemName }: Column): Field<Product> => {
  const isRequired = itemKey === 'productName' || itemKey === 'unit'
  return {
    key: itemKey,
    label: itemName,
    kind: isRequired ? 'text' : 'area',
    required: isRequired && (itemKey === 'unit' ? '请输入单位' : '请输入货品名称'),
  }
}

export async function productPage(
  { categories = '', programCategoryId }: Record<string, string>,
  selection?: Selection,
): Promise<Page<Product>> {
  const columns = await getList<Column>('datamanager/product/getProductHeadConfig', { programCategoryId })
  const offered = categories.split(',').filter(Boolean)
  return {
    title: ({ id }) => (id ? '编辑货品' : '新增货品'),
    initial: async () => {
      const first = (await goodsCategories()).find(({ value }) => String(value) === offered[0])
      return first ? { categoryId: String(first.value), categoryName: first.label } : {}
    },
    load: id => get(path`datamanager/product/${id}`),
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
              return offered.length ? all.filter(({ value }) => offered.includes(String(value))) : all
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
          await send(`${product.id ? 'PUT' : 'POST'} datamanager/product`, { delFlag: '0', ...product })
          if (product.id) selection?.change(renewed(selection.lines, product as unknown as Goods))
        },
        done: '保存成功',
      },
    ],
    leave: '/pages/product/product',
  }
}

/** Whether a requisition may name a replacement product; the categories are one id or several joined by ",". */
export const checkReplaceName = (projectId: number | string, categoryIds: number | string) =>
  settings.renamingProjects.split(',').includes(String(projectId)) &&
  String(categoryIds).split(',').includes(settings.additiveCategory)
