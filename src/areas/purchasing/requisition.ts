import { optionsFrom } from '@/api/lookups'
import { getList, getRows } from '@/api/requests'
import { fileKeys, keysText } from '@/common/files'
import { blankIfZero } from '@/common/json'
import { sum } from '@/common/money'
import { isSame } from '@/common/options'
import { settings } from '@/common/settings'
import { getStorage, setStorage } from '@/device/storage'
import { valuesIn, isNone } from '@/components/fields/fields'
import { canEdit, tagOf } from '@/documents/kind'
import type { DocumentKind, Id, Lines, Option, Section, State, Tone } from '@/documents/shapes'
import { open, showToast } from '@/host'
import { useSession } from '@/store/session'
import {
  checkReplaceName,
  descriptionOf,
  goodsCategories,
  purchaseKindOf,
  type Goods,
  type Selection,
} from './goods'

export interface Requisition {
  id: Id
  programId: Id
  programName: string
  /** The company that signs the project's contracts. */
  deptId: Id
  signName: string
  /** The ids of the goods categories, joined by ","; `applyContent` has their names. */
  productCategoryId: string
  applyContent: string
  /** The id of the kind of purchase, which the first category determines. */
  applyCategoryId: Id
  planMoney: Id
  arriveDate: string
  applyRemark: string
  /** The goods are chosen one by one (0), or listed in a file (1). */
  applyProductType: Id
  details: Goods[]
  detailFileKey: string
  files: string
  applyNo?: string
  // Fields that only the list has
  status?: string
  statusDesc?: string
  applyBy?: string
  applyTime?: string
  /** The id of its approval, by which it is withdrawn. */
  processExecutionId?: Id
  inviteId?: Id
  inviteNo?: string
  /** The ids of the project's manager and of its staff. */
  managerName?: Id
  staffNames?: string
  // The steps of the tender that exist
  qa?: unknown
  technology?: unknown
  technologyResult?: unknown
}

// --- Reading and writing the server's format

type ListRow = Partial<Requisition> & { applyId: Id }
export interface Reply {
  apply: Requisition
  details?: Goods[]
  storages?: unknown
  signName?: string
  programName?: string
}

const listPath = 'datamanager/execution/applyListNew'
/** The rows of the list by id. They are kept because only the list tells the state of a requisition. */
const listRows = new Map<string, ListRow>()
const storageKey = 'applyDetailNow'

/** The list's row of a requisition, also after a reload. It is missing if the user didn't come from the list. */
export function rowOf(id: Id): ListRow | undefined {
  const row = listRows.get(String(id)) ?? getStorage<ListRow>(storageKey)
  return row && isSame(row.applyId, id) ? row : undefined
}
/** Loads the newest row of a requisition. If it isn't among the first 100, the old one is used. */
async function loadRow({ id, programId, applyContent }: Requisition): Promise<Partial<ListRow>> {
  const oldRow = rowOf(id)
  if (!oldRow) return {}
  const query = { pageNum: 1, pageSize: 100, handle: 0, programId, applyName: applyContent }
  const newest = await getRows<ListRow>(listPath, query).catch(() => undefined)
  const row = newest?.rows.find(({ applyId }) => isSame(applyId, id)) ?? oldRow
  listRows.set(String(id), row)
  setStorage(storageKey, row)
  return row
}

export async function read(reply: Reply | ListRow): Promise<Requisition> {
  if ('applyId' in reply) {
    listRows.set(String(reply.applyId), reply)
    return { ...(reply as Requisition), id: reply.applyId }
  }
  const { apply, details = [], storages, signName = '', programName = '' } = reply
  const { status, statusDesc, applyBy, applyTime, processExecutionId, ...row } = await loadRow(apply)
  const { inviteId, inviteNo, managerName, staffNames } = row
  return {
    ...apply,
    details: details.map(line => ({ ...line, amount: blankIfZero(line.amount) })),
    signName,
    programName,
    files: keysText(storages),
    ...{ status, statusDesc, applyBy, applyTime, processExecutionId },
    ...{ inviteId, inviteNo, managerName, staffNames },
  }
}

const isFilePurchase = ({ applyCategoryId }: Pick<Requisition, 'applyCategoryId'>) =>
  String(applyCategoryId) === settings.filePurchase
const hasFileOfGoods = (doc: Requisition) => isFilePurchase(doc) || isSame(doc.applyProductType, 1)
const hasLines = (doc: Requisition) => !isFilePurchase(doc) && isSame(doc.applyProductType, 0)

/** Sends the lines or the files of goods, as the user has chosen last, never both. */
export function write(doc: Requisition, draft: boolean) {
  const { id, programId, programName, deptId, productCategoryId, applyContent, applyCategoryId } = doc
  const isFile = hasFileOfGoods(doc)
  const details = isFile ? [] : doc.details.map(line => ({ ...line, amount: line.amount || 0 }))
  const detailFileKey = isFile ? doc.detailFileKey : ''
  return {
    apply: {
      ...(id ? { id } : {}),
      ...{ programId, programName, deptId, deptName: doc.signName },
      ...{ productCategoryId, applyContent, applyName: applyContent, applyCategoryId },
      applyContentStr: applyContent.replaceAll(',', '、'),
      ...{ planMoney: doc.planMoney, arriveDate: doc.arriveDate, applyRemark: doc.applyRemark },
      applyProductType: isFile ? 1 : 0,
      details,
      detailFileKey,
      detailFile: isFilePurchase(doc) ? fileKeys(detailFileKey) : [],
      recommendSupplierIds: '',
      distributeStatus: draft ? 0 : 1,
    },
    files: fileKeys(doc.files).map(fileKey => ({ fileKey })),
    details,
    storages: [],
    processType: productCategoryId === settings.additiveCategory ? 'additiveApply' : 'apply',
  }
}

// --- The form

interface Project {
  deptId: Id
  deptName: string
  programCategoryId: Id
}
const projects = () =>
  optionsFrom('datamanager/program/listByMain', 'id', 'programName', {
    pageNum: 1,
    pageSize: 1000,
    basedDept: true,
  })

/** The fields that are sent with an imported file of goods. They tell the server how to read it. */
async function importFields(doc: Requisition) {
  const { programId, applyCategoryId, productCategoryId } = doc
  if (!programId) {
    showToast('请选择项目')
    throw new Error('An import belongs to a project')
  }
  const project = (await projects()).find(({ value }) => isSame(value, programId))
  const parentId = (project?.record as Project | undefined)?.programCategoryId
  const query = { parentId, pageNum: 1, pageSize: 1000 }
  const kinds = isFilePurchase(doc)
    ? []
    : await getList<{ id: Id; importType: string }>('datamanager/programcategory/list', query)
  return {
    programCategoryId: applyCategoryId,
    programId,
    categoryId: valuesIn(productCategoryId)[0],
    classType: isFilePurchase(doc)
      ? 'Project'
      : (kinds.find(({ id }) => isSame(id, applyCategoryId))?.importType ?? ''),
  }
}

function chooseGoods(doc: Requisition, change: (fields: Partial<Requisition>) => void, kept?: string) {
  const { productCategoryId: categoryId, applyCategoryId: programCategoryId, programId } = doc
  if (!categoryId) return showToast('请选择采购内容')
  const isReplaceName = checkReplaceName(programId, categoryId) || undefined
  const selection: Selection = {
    get lines() {
      return doc.details
    },
    change: details => change({ details }),
  }
  change({ details: doc.details }) // makes the phone store a draft, which the catalogue needs after a reload
  return open('/pages/product/product', { categoryId, programCategoryId, isReplaceName, kept }, selection)
}

/** The ways to enter the goods: line by line, or in a file. */
const entryWays = (applyCategoryId: Id | ''): Option[] => [
  { value: 0, label: '手工录入', record: { applyCategoryId } },
  { value: 1, label: '上传附件', record: { applyCategoryId } },
]
/** Neither way can be chosen before the kind of purchase is known, and some kinds always take a file. */
function whyLocked(option?: Option): string | undefined {
  const kind = option?.record as Pick<Requisition, 'applyCategoryId'>
  if (!kind.applyCategoryId) return '请先选择采购内容'
  return isFilePurchase(kind) && option?.value === 0 ? '' : undefined
}

const lines: Lines<Requisition> = {
  key: 'details',
  kind: 'lines',
  when: hasLines,
  required: '请选择货品',
  addText: '选择货品',
  choose: chooseGoods,
  summary: ({ details }) =>
    `货品种类：${details.length}，数量：${sum(details.map(({ amount }) => amount)).toFixed(4)}`,
  search: '请输入关键词搜索已添加货品',
  heading: 'productName',
  swiped: true,
  rows: [
    {
      key: 'amount',
      label: ({ productName }) => productName,
      kind: 'number',
      unit: ({ unit }) => unit,
      placeholder: '请输入数量',
    },
    { value: descriptionOf, none: '' },
  ],
}
/** The lines for readers, with the amount beside the name. */
const readLines: Lines<Requisition> = {
  ...lines,
  swiped: undefined,
  tag: ({ amount, unit = '' }) => ({ label: `${amount || 0}${unit}` }),
  rows: [{ value: descriptionOf, none: '' }],
}

export const sections: Section<Requisition>[] = [
  {
    title: '基本信息',
    rows: [
      {
        label: '当前状态',
        value: doc => tagOf(requisition, doc),
        kind: 'tag',
        when: ({ status }) => !isNone(status),
      },
      {
        key: 'programId',
        label: '选择项目',
        kind: 'choice',
        required: '请选择项目',
        options: projects,
        nameKey: 'programName',
        fills: ({ deptId, deptName }: Project) => ({ deptId, signName: deptName }),
      },
      {
        label: '签约主体',
        value: 'signName',
        none: '请选择项目',
        marked: true,
        when: ({ programId, signName }) => signName || !programId,
      },
      {
        key: 'productCategoryId',
        label: '采购内容',
        kind: 'choices',
        required: '请选择采购内容',
        options: goodsCategories,
        nameKey: 'applyContent',
        async fills(ids: string) {
          const applyCategoryId = await purchaseKindOf(ids)
          return { applyCategoryId, ...(isFilePurchase({ applyCategoryId }) && { applyProductType: 1 }) }
        },
      },
      // No user sees this field. It is here to be emptied when the category changes.
      { key: 'applyCategoryId', kind: 'number', after: 'productCategoryId', when: () => false },
      { key: 'planMoney', label: '预算金额', kind: 'money', unit: '元', none: '0.00元' },
      { key: 'arriveDate', label: '到货时间', kind: 'date', none: '' },
      { key: 'applyRemark', label: '请购备注', kind: 'area', max: 140, none: '' },
    ],
  },
  {
    title: '请购明细',
    rows: [
      {
        key: 'applyProductType',
        kind: 'radio',
        required: '请选择采购类型',
        marked: false,
        options: ({ productCategoryId, applyCategoryId }) =>
          applyCategoryId ? entryWays(applyCategoryId) : purchaseKindOf(productCategoryId).then(entryWays),
        locked: (_, option) => whyLocked(option),
        after: 'productCategoryId',
        fills: ({ applyCategoryId }: Requisition) => ({ applyCategoryId }),
      },
      lines,
      {
        key: 'detailFileKey',
        kind: 'files',
        buttonText: '导入明细',
        required: '请导入明细',
        marked: false,
        when: hasFileOfGoods,
        after: 'productCategoryId',
        accept: ['xlsx'],
        path: 'datamanager/apply/uploadFile',
        extra: importFields,
        count: doc => (isFilePurchase(doc) ? Infinity : 1),
      },
    ],
  },
  { title: '请购附件', rows: [{ key: 'files', kind: 'files', hint: '请上传与本次采购相关的附件' }] },
]
/** The form's sections without the choice between lines and a file: readers see which of them there is. */
export const readSections: Section<Requisition>[] = sections.map(section => ({
  ...section,
  rows: section.rows
    ?.filter(({ key }) => key !== 'applyProductType')
    .map(row => (row === lines ? readLines : row)),
}))

// --- States, and the users who may change a requisition

export const isOwn = ({ applyBy }: Partial<Requisition>) =>
  !!applyBy && applyBy === useSession().userInfo.nickName
/** The owner may change a submitted requisition until a bidder has won. Its approval then begins again. */
export const isOpen = (doc: Requisition) => ![0, 3].includes(Number(doc.status)) && Number(doc.status) < 14

/** The codes of the tender's steps after the approval, by colour. The server sends their names. */
const steps: [Tone, number[]][] = [
  ['info', [2, 4, 8, 13, 16]],
  ['good', [12, 14, 15, 18, 20]],
  ['wait', [5, 17]],
  ['bad', [7, 19]],
]
const states: Record<number, State> = Object.fromEntries(
  steps.flatMap(([tone, codes]) => codes.map(code => [code, { is: 'approved', tone }])),
)

const warning = (doc: Requisition) =>
  hasLines(doc) && doc.details.some(({ amount }) => !Number(amount)) ? '存在采购数量为0的货品,' : ''

export const requisition: DocumentKind<Requisition> = {
  name: '请购单',
  flowType: 'apply',
  screens: {
    list: '/pages/apply/list',
    form: '/pages/apply/detail?type=1',
    detail: '/pages/apply/detail?type=2',
  },
  requests: {
    list: `GET ${listPath}`,
    detail: 'GET datamanager/apply/{id}',
    submit: 'POST datamanager/apply',
    update: 'PUT datamanager/apply',
    remove: 'DELETE datamanager/apply/{id}',
  },
  actions: {
    draft: {
      when: ({ status }) => !Number(status),
      question: doc => `${warning(doc)}是否确认保存请购单？`,
    },
    submit: { label: '保存并提交', question: doc => `${warning(doc)}是否确认提交请购单？` },
    remove: { question: '确认删除该请购单?', done: '删除请购单成功' },
    withdraw: { question: '确认撤回该请购单?' },
  },
  states,
  laterStates: { is: 'approved', tone: 'plain' },
  isOwn,
  read,
  write: (doc, { draft }) => write(doc, draft),

  list: {
    unsorted: true,
    pageSize: 10,
    title: '请购列表',
    search: { key: 'applyName', placeholder: '请输入采购内容' },
    initial: () => ({ handle: 0 }),
    withoutStates: true,
    heading: 'applyContent',
    rows: [
      { label: '项目名称', value: 'programName' },
      { label: '预算金额', value: 'planMoney', kind: 'money', unit: '元', none: '0.00元' },
      { label: '请购人', value: 'applyBy' },
      { label: '提交时间', value: 'applyTime', kind: 'time', none: '' },
    ],
  },

  form: {
    title: ({ id }) => (id ? '修改请购单' : '创建请购单'),
    initial: () => ({ details: [] }),
    closed: doc => Number(doc.status) && !canEdit(requisition, doc) && !isOpen(doc),
    sections,
  },
}
