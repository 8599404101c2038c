import { documentsOf } from './documents'
import type { ServedKind } from './kind'

// Suppliers and the contracts with them. Purchasing makes these contracts, finance pays them.

/** Suppliers, each with the ids of the goods categories that it offers. */
export const suppliers: { id: number; supplierName: string; categories: number[] }[] = [
  { id: 601, supplierName: '江苏蓝川环保材料有限公司', categories: [417, 418, 419] },
  { id: 602, supplierName: '山东海岳化工有限公司', categories: [417, 418] },
  { id: 603, supplierName: '河北正源钙业有限公司', categories: [417] },
  { id: 604, supplierName: '上海泓泵流体设备有限公司', categories: [421, 422] },
  { id: 605, supplierName: '苏州精测仪表有限公司', categories: [422, 421] },
  { id: 606, supplierName: '浙江明滤科技有限公司', categories: [423, 419] },
  { id: 607, supplierName: '安徽宏建安装工程有限公司', categories: [431, 432, 423] },
  { id: 608, supplierName: '江苏天工建设有限公司', categories: [431, 432] },
  // These two still deliver under old contracts, but get no new ones.
  { id: 609, supplierName: '宜兴恒力机械有限公司', categories: [] },
  { id: 610, supplierName: '唐山丰润钙业有限公司', categories: [] },
]

/** Finds the suppliers for one or several categories, whose ids are joined by ",". */
export const suppliersFor = (categoryIds: unknown) =>
  suppliers.filter(({ categories }) =>
    categories.some(id => String(categoryIds).split(',').includes(String(id))),
  )
/** Finds suppliers by their ids, which are joined by ",". */
export const suppliersNamed = (ids: unknown) =>
  String(ids ?? '')
    .split(',')
    .flatMap(id => suppliers.find(supplier => String(supplier.id) === id) ?? [])

export const purchaseContract: ServedKind = {
  flowType: 'purchaseContract',
  path: 'contract',
  requests: 'read',
  title: 'contractName',
  adds: { statusDesc: 'stateName' },
  files: { files: 'signedKeys', fileList: 'signedKeys', otherFiles: 'otherKeys' },
  status: { codes: { draft: 0, review: 1, rejected: 2, withdrawn: 3, approved: 4 } },
  list: {
    shows: 'all',
    matches: ({ supplierName, contractNo }, { mixedTerms = '' }) =>
      [supplierName, contractNo].some(text => String(text).includes(mixedTerms)),
  },
}
export const signedContracts = () => documentsOf(purchaseContract).filter(({ state }) => state === 'approved')
export const contractNumbered = (contractNo: unknown) =>
  signedContracts().find(({ fields }) => fields.contractNo === contractNo)

export const contractChange: ServedKind = {
  flowType: 'contractChange',
  path: 'contractchange',
  requests: 'read',
  title: 'contractName',
  adds: { createBy: 'applicant' },
  files: { files: 'signedKeys', dcFiles: 'formerKeys', otherFiles: 'otherKeys' },
  list: { shows: 'all' },
}
