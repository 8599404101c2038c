/*
 * Describes two kinds of seal requests for the shared screens. A SealApplication is listed, edited
 * and shown through seal, whose write picks what is sent; sealAttachments loads the same record
 * through seal but saves its files alone, and reuses the rows and sections declared ahead of both.
 * A DrawingSeal is loaded for approval, with its stamps looked up from codes by position. The seal
 * types of an application travel as one comma-separated string, which typesIn takes apart for
 * display and for the rule that 人名章 needs a holder.
 */
import { dictionary, employees, optionsFrom, presetOwnCompany, programs } from '@/api/lookups'
import { get, path, send } from '@/api/requests'
import { settings } from '@/common/settings'
import { valuesIn } from '@/components/fields/fields'
import { showPictures } from '@/composables/openFile'
import { loadDocument } from '@/documents/kind'
import type { ApprovalView, DocumentKind, Field, Id, Page, Section, Shown, Tag } from '@/documents/shapes'
import { open } from '@/host'

/** A request to use the company's seals. */
export interface SealApplication {
  id?: Id
  /** The same as what the seals are used for. */
  reason?: string
  /**
   * Comma-separated names out of sealTypes, such as "公司印章,人名章"; typesIn splits it.
   */
  sealType: string
  sealUsageContext: string
  nameSeal: string
  programId: Id
  programName?: string
  salesArea: string
  salesAreaName?: string
  annex: string
  companyId: Id
  /** The stamping company comes back by its name. */
  company?: string
  status: string
  nickName?: string
  employeeName?: string
  submitAuditUser?: string
  deptName?: string
  postName?: string
  createTime?: string
}

const sealTypes = ['公司印章', '合同章', '人名章', '财务章']
/**
 * A missing or empty value gives an empty list, so callers can join or search without a check.
 */
const typesIn = (sealType?: string) => (sealType ?? '').split(',').filter(Boolean)
/**
 * Looks for the whole entry in the split list, so another type whose name merely contains 人名章
 * wouldn't count.
 */
const isNamed = (sealType = '') => typesIn(sealType).includes('人名章')

const stampingCompanies = async () =>
  presetOwnCompany(await optionsFrom('datamanager/seal/company', 'id', 'name'))
/** Everyone, while nobody is named. */
async function sealHolders() {
  // Configured names are returned as they are, without asking for employees, so a holder who isn't
  // in that lookup can be offered too. "A,,B" offers A and B.
  const named = settings.nameSeals.split(',').filter(Boolean)
  return named.length ? named : (await employees()).map(({ label }) => label)
}

const attachments: Field<SealApplication> = {
  key: 'annex',
  kind: 'files',
  path: 'datamanager/seal/upload',
  formField: 'files',
  count: 10,
  buttonText: '上传附件',
  required: '请上传附件',
}

const types: Shown<SealApplication> = {
  label: '印章类别',
  value: ({ sealType }) => typesIn(sealType).join('、'),
  none: '无',
}
const area: Shown<SealApplication> = { label: '销售区域', value: 'salesAreaName' }
const project: Shown<SealApplication> = { label: '关联项目', value: 'programName' }
const company: Shown<SealApplication> = { label: '盖章主体', value: 'company', none: '-' }
const holder: Shown<SealApplication> = { label: '人名章', value: 'nameSeal' }
const usage: Section<SealApplication> = {
  title: '用章内容',
  rows: [{ value: 'sealUsageContext', kind: 'block' }],
}

export const seal: DocumentKind<SealApplication> = {
  name: '印章申请',
  flowType: 'sealApplication',
  screens: { list: '/pages/seal/seal', form: '/pages/seal/add-seal', detail: '/pages/seal/seal-detail' },
  requests: {
    list: 'GET datamanager/seal/list',
    detail: 'GET datamanager/seal/{id}',
    submit: 'POST datamanager/seal',
    update: 'POST datamanager/seal/temporaryStorage/commit',
    draft: 'POST datamanager/seal/temporaryStorage',
    remove: 'DELETE datamanager/seal/{id}',
    withdraw: 'PUT datamanager/seal/withdraw/{id}',
  },
  actions: {
    submit: { done: ({ id }) => (id ? '更新成功' : '提交成功') },
    remove: { question: '确定要删除此印章申请吗？' },
    withdraw: { question: '确定要撤回此条申请吗？' },
  },
  states: { 0: { tone: 'info' }, 1: { label: '审核中' }, 4: { filteredAs: null } },
  laterStates: { label: '未知状态', tone: 'plain' },

  // Names the properties to send, so those that serve display, such as company, programName or
  // nickName, stay behind. A new record has no id, and then none is written. reason repeats
  // sealUsageContext, which keeps the list's heading in step with an edited text.
  write: ({ id, sealType, sealUsageContext, nameSeal, programId, salesArea, annex, companyId }) => ({
    ...(id && { id }),
    reason: sealUsageContext,
    sealType,
    sealUsageContext,
    nameSeal,
    programId,
    salesArea,
    annex,
    companyId,
  }),

  list: {
    unsorted: true,
    pageSize: 8,
    title: '印章管理',
    heading: 'reason',
    filters: [{ key: 'sealUsageContext', label: '用章内容', kind: 'text' }],
    rows: [
      { label: '印章类型：', value: ({ sealType }) => typesIn(sealType), kind: 'tag' },
      { label: '用印单位：', value: 'company', none: '-' },
    ],
    swiped: [
      {
        label: '更新附件',
        // String makes a numeric 1 and the text "1" count alike.
        when: ({ status }) => ['1', '2'].includes(String(status)),
        // The route is the form's own; mode marks the visit as one for attachments.
        run: ({ id }) => open('/pages/seal/add-seal', { id, mode: 'updateAttachment' }),
      },
    ],
  },

  form: {
    title: ({ id }) => (id ? '编辑申请' : '印章申请'),
    sections: [
      {
        title: '基本信息',
        rows: [
          {
            key: 'sealType',
            label: '印章类别',
            kind: 'tags',
            options: sealTypes,
            required: '请选择印章类型',
            // Empties nameSeal once 人名章 is no longer among the types. The holder's row is hidden
            // by then, yet write still sends nameSeal, so a holder picked earlier would otherwise
            // go along unseen.
            fills: (sealType: string) => (isNamed(sealType) ? {} : { nameSeal: '' }),
          },
          {
            key: 'salesArea',
            label: '销售区域',
            kind: 'choice',
            options: () => dictionary('sales_area'),
            nameKey: 'salesAreaName',
            hint: ({ salesArea }) => (salesArea ? '选择销售区域，此申请由区域总监先审批' : ''),
          },
          {
            key: 'companyId',
            label: '盖章主体',
            kind: 'choice',
            required: true,
            options: stampingCompanies,
            listTitle: '请选择盖章主体',
            nameKey: 'company',
          },
          {
            key: 'programId',
            label: '关联项目',
            kind: 'choice',
            options: programs,
            listTitle: '请选择关联项目',
            nameKey: 'programName',
            hint: ({ programId }) => (programId ? '选择项目，此申请由项目经理先审批' : ''),
          },
          {
            key: 'nameSeal',
            label: '人名章',
            kind: 'choice',
            required: true,
            // The same test as in fills of sealType: the holder is asked for only while 人名章 is
            // among the types.
            when: ({ sealType }) => isNamed(sealType),
            options: sealHolders,
            nameKey: 'nameSeal', // shows a holder who is no longer offered
          },
        ],
      },
      {
        title: '用章内容',
        rows: [
          {
            key: 'sealUsageContext',
            kind: 'area',
            max: 200,
            required: '请填写用印场景',
            placeholder: '请输入用印场景',
          },
        ],
      },
      { title: '相关附件', rows: [attachments] },
    ],
  },
  progressTab: '审批流程',
  detail: [
    {
      tab: '申请信息',
      title: '基本信息',
      rows: [
        { label: '提交人', value: doc => doc.nickName || doc.employeeName, none: '-' },
        { label: '申请时间', value: 'createTime', kind: 'time', none: '-' },
        { label: '所在部门', value: 'deptName' },
        { label: '职务', value: 'postName' },
        types,
        area,
        project,
        company,
        holder,
      ],
    },
    usage,
    { title: '相关附件', rows: [{ value: 'annex', kind: 'files' }] },
  ],
}

export const sealAttachments: Page<SealApplication> = {
  title: '更新附件',
  // Loads by the seal kind, so its detail request needn't be repeated here; the cast has no effect
  // at run time.
  load: async id => (await loadDocument(seal, id)) as SealApplication,
  sections: [
    { title: '基本信息', rows: [types, area, company, project, holder] }, // as in the form
    usage,
    { title: '相关附件', rows: [attachments] },
  ],
  actions: [
    {
      label: '保存',
      // Sends just the id and the files, so no other property of the loaded record goes back to
      // the server.
      run: ({ id, annex }) => send('POST datamanager/seal/updateSealFile', { id, annex }),
      done: '附件更新成功',
    },
  ],
  leave: '/pages/seal/seal',
}

/** A request to stamp a project's drawings; it is filed elsewhere. */
interface DrawingSeal {
  submitAuditUser?: string
  applicationNo: string
  programName: string
  type: Id
  reason: string
  sealContents?: { name: string; quantity: Id; copies: Id }[]
  remark: string
  fileKeys: string
}
/**
 * Codes in DrawingSeal.type are positions in this list, counted from 0: "2" means 竣工图章（DAT 28）.
 * Reordering or inserting entries would rename the stamps of existing requests, so new ones belong
 * at the end.
 */
const drawingSeals: { name: string; sample?: string }[] = [
  { name: '出图专用章' },
  { name: '电子出图章' },
  { name: '竣工图章（DAT 28）', sample: '/stamp-dat28.svg' },
  { name: '竣工图章（GBT 50328）', sample: '/stamp-gbt50328.svg' },
]
const stampsIn = ({ type }: DrawingSeal): Tag[] =>
  valuesIn(type).map(code => {
    // A code beyond the list, say "9", is shown as it came instead of failing.
    const { name, sample } = drawingSeals[Number(code)] ?? { name: code }
    // Stamps with a sample get a function that opens it; for the others showPicture stays
    // undefined.
    return { label: name, showPicture: sample ? () => showPictures([sample]) : undefined }
  })

export const drawingSeal: ApprovalView<DrawingSeal> = {
  heading: 'programName',
  load: (_, id) => get(path`datamanager/drawing-seal/${id}`),
  sections: [
    {
      none: '-',
      rows: [
        { label: '申请人', value: 'submitAuditUser' },
        { label: '申请编号', value: 'applicationNo' },
        { label: '项目名称', value: 'programName' },
        { label: '印章类别', value: stampsIn, kind: 'tag', none: '' },
        { label: '申请事由', value: 'reason' },
      ],
    },
    {
      title: '用章内容',
      // Hides the section when the list is missing or empty, as a length of 0 is falsy.
      when: ({ sealContents }) => sealContents?.length,
      rows: [
        {
          key: 'sealContents',
          kind: 'lines',
          heading: ({ name }, number) => `${number}. ${name || '-'}`,
          rows: [
            {
              // Gives two tags per line, for instance 数量:3 and 份数:-, where a value that is
              // missing, empty or 0 becomes a dash.
              value: ({ quantity, copies }) => [`数量:${quantity || '-'}`, `份数:${copies || '-'}`],
              kind: 'tag',
              tone: () => 'plain',
            },
          ],
        },
      ],
    },
    {
      rows: [
        { label: '备注', value: 'remark', kind: 'block' },
        { label: '其他文件', value: 'fileKeys', kind: 'files' },
      ],
    },
  ],
}
