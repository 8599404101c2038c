/*
 * Serves the catalogue of goods, the categories they belong to and the kinds of purchases above
 * those. Products live in a table and can change; categories and kinds are constants built at load
 * time. A product stores only its categoryId, and the category's name is joined in when a reply is
 * made. Product codes come from the server, both for saved records and for the samples.
 */
import { page, route } from '../../http'
import { serveRecords } from '../../records'
import { nextId, table, type Row } from '../../store'

// The goods that the company buys. They have categories, and each category belongs to one kind of purchase.

export interface Product extends Row {
  /**
   * Set once when the product is created; later edits keep it.
   */
  productCode: string
  productName: string
  categoryId: number
  unit?: string
  spec?: string
  material?: string
  description?: string
  productType?: string
  delFlag?: string
}
export const products = table<Product>('catalogue')

interface Category {
  id: number
  /**
   * 0 for a top-level group, otherwise the id of its group.
   */
  parentId: number
  categoryName: string
  /**
   * The id of a purchase kind. Only the child categories have one.
   */
  programCategoryId?: number
}
const categoryTree: [id: number, name: string, kind: number, categories: [id: number, name: string][]][] = [
  [40, '环保药剂', 12, [[417, '脱酸剂'], [418, '螯合剂'], [419, '活性炭']]],
  [41, '设备备件', 13, [[421, '泵阀'], [422, '仪表'], [423, '滤袋']]],
  [42, '工程服务', 15, [[431, '设备安装'], [432, '土建改造']]],
] // prettier-ignore
const categories: Category[] = categoryTree.flatMap(([parentId, name, programCategoryId, children]) => [
  { id: parentId, parentId: 0, categoryName: name },
  ...children.map(([id, categoryName]) => ({ id, parentId, categoryName, programCategoryId })),
])
/**
 * Compares as strings, because ids arrive as text from a path and as numbers from a product.
 */
const categoryOf = (id: unknown) => categories.find(category => String(category.id) === String(id))

/** The kinds of purchases. `importType` names the form of an uploaded list of goods. */
const purchaseKinds = [
  { id: 12, categoryName: '药剂采购', importType: 'Medicament' },
  { id: 13, categoryName: '设备采购', importType: 'Device' },
  { id: 15, categoryName: '工程采购', importType: 'Project' },
]
export const importTypeOf = (kindId: unknown) =>
  purchaseKinds.find(({ id }) => String(id) === String(kindId))?.importType
/** The only category of projects. The kinds of purchases belong to it. */
export const projectCategory = 1

route('GET', 'datamanager/productcategory/list', () => ({ data: categories }))
// The digits-only pattern keeps this route from taking "list" as an id.
route('GET', 'datamanager/productcategory/:id{[0-9]+}', ({ params }) => ({ data: categoryOf(params.id) }))
// A missing parentId becomes NaN, matches nothing and gives an empty list.
route('GET', 'datamanager/programcategory/list', ({ query }) => ({
  data:
    Number(query.parentId) === projectCategory ? purchaseKinds.map(kind => ({ ...kind, parentId: 1 })) : [],
}))

/**
 * The order here is the order of the columns in the reply. The third value is showAdd, which is 1
 * when left out.
 */
const columns: [itemKey: string, itemName: string, showAdd?: number][] = [
  ['productCode', '货品编码'],
  ['productName', '货品名称'],
  ['unit', '单位'],
  ['spec', '规格型号'],
  ['material', '材质'],
  ['description', '描述'],
  ['price', '单价'],
  ['productType', '类型', 0],
]
const asColumn = ([itemKey, itemName, showAdd = 1]: (typeof columns)[number]) => ({
  itemKey,
  itemName,
  showAdd,
})
/** The columns of a table of goods. Chemicals have no material. */
route('GET', 'datamanager/product/getProductHeadConfig', ({ query }) => ({
  data: columns.filter(([key]) => key !== 'material' || query.programCategoryId !== '12').map(asColumn),
}))

/**
 * Looks the name up on each read, so it can't go stale in the table. It is undefined for an
 * unknown category.
 */
const view = (product: Product) => ({
  ...product,
  categoryName: categoryOf(product.categoryId)?.categoryName,
})

serveRecords<Product>({
  path: 'datamanager/product',
  table: products,
  fieldTypes: { productName: 'text' },
  // Drops three sent fields so that they aren't stored; categoryName, for one, is derived in
  // `view`. productCode stands after the spread, so a code in the request can't replace the
  // existing or new one.
  fieldsIn: ({ isChoose, desc, categoryName, ...sent }, _, former) => ({
    ...sent,
    productCode: former?.productCode ?? nextCode(),
  }),
  view,
})
const nextCode = () => `HP${nextId()}`

route('GET', 'datamanager/apply/chooseProductList', ({ query }) => {
  // The empty default for the name matches every product, as each string includes ''.
  const { productName = '', categoryId } = query
  // categoryId may list several ids: "417,418" finds goods of either category. Splitting first
  // compares whole ids, so "41" doesn't match 417.
  const rows = products.filter(
    product =>
      product.productName.includes(productName) &&
      (!categoryId || categoryId.split(',').includes(String(product.categoryId))),
  )
  // Reversed before paging, so that the first page starts with the last rows of the table.
  return page(rows.reverse(), query, view)
})

export function addSampleProducts(): void {
  // Category 421 appears twice because the unit belongs to the whole group, and 法兰垫片 has none.
  const goodsByCategory: [category: number, unit: string | undefined, goods: [name: string, spec: string, description?: string][]][] = [
    [417, '吨', [['消石灰', '氢氧化钙≥92%', '200目'], ['小苏打脱酸剂', '碳酸氢钠≥99%', '吨袋'], ['高效脱酸剂', 'HT-3', '25kg/袋']]],
    [418, '吨', [['液体螯合剂', '有效成分≥40%'], ['固体螯合剂', '飞灰专用', '吨袋']]],
    [419, '吨', [['粉末活性炭', '碘值≥800', '200目']]],
    [421, '台', [['不锈钢离心泵', 'IHF65-50-160', '304不锈钢'], ['石灰浆输送泵', 'DN80'], ['气动蝶阀', 'DN150', 'PN16']]],
    [421, undefined, [['法兰垫片', 'DN80–DN150']]],
    [422, '台', [['pH在线分析仪', '0–14', '带清洗装置'], ['电磁流量计', 'DN100'], ['压力变送器', '0–1.6MPa']]],
    [423, '条', [['PTFE覆膜滤袋', 'φ160×6000', '耐温260℃'], ['涤纶针刺毡滤袋', 'φ133×2450']]],
  ] // prettier-ignore
  for (const [categoryId, unit, goods] of goodsByCategory) {
    for (const [productName, spec, description = ''] of goods) {
      // These rows go straight into the table and not through fieldsIn, so the code has to be made
      // here.
      products.add({
        productCode: nextCode(),
        productName,
        categoryId,
        unit,
        spec,
        description,
        delFlag: '0',
      })
    }
  }
}
