/*
 * Describes the request to use equipment, from its server calls to its list, form and detail
 * screens. There is no `read` here, so the screens work with the field names of the server; on the
 * way out `write` changes just the quantity. The status codes for approved and rejected are
 * particular to this document, and both the `states` and the list's filter depend on them.
 */
import { severalAtOnce } from '@/api/files'
import type { DocumentKind } from '@/documents/shapes'

/**
 * `quantity` is text here although the form edits it as a number. The number of the application
 * and its submitter are optional and have no row in the form.
 */
export interface EquipmentUse {
  id: number
  reason: string
  quantity: string
  useLocation: string
  useNickName: string
  returnDate: string
  demand: string
  remark: string
  fileKey: string
  status: string
  applicationNo?: string
  submitAuditUser?: string
}

/**
 * The filter repeats the codes by hand: 3 is approved and 2 rejected, as in `states`, so the two
 * places must change together. Its empty value stands for all states. In the form the return date,
 * the remark and the files may stay blank, while the other rows are required. `accept` comes after
 * the spread of `severalAtOnce`, so the file types listed here win over any in it.
 */
export const equipmentUse: DocumentKind<EquipmentUse> = {
  name: '设备领用申请',
  flowType: 'equipmentUsageApplication',
  screens: {
    list: '/pages/equipmentApplication/index',
    form: '/pages/equipmentApplication/add',
    detail: '/pages/equipmentApplication/detail',
  },
  requests: {
    list: 'GET datamanager/equipment-use/list',
    detail: 'GET datamanager/equipment-use/{id}',
    submit: 'POST datamanager/equipment-use/submit',
    draft: 'POST datamanager/equipment-use/temporaryStorage',
    remove: 'DELETE datamanager/equipment-use/{id}',
    withdraw: 'PUT datamanager/equipment-use/withdraw/{id}',
  },
  // Approved and rejected have each other's usual code.
  states: { 2: { is: 'rejected' }, 3: { is: 'approved' } },
  // The override must follow the spread, or the unconverted quantity would win. A 3 goes out as
  // '3', and text stays as it is; the other fields are sent unchanged.
  write: doc => ({ ...doc, quantity: String(doc.quantity) }),

  list: {
    heading: 'reason',
    rows: [
      { label: '使用人', value: 'useNickName' },
      { value: 'demand', kind: 'folded' },
    ],
    withoutStates: true,
    filters: [
      { key: 'reason', label: '申请事由', kind: 'text', placeholder: '请输入申请事由关键词' },
      {
        key: 'status',
        label: '状态筛选',
        kind: 'radio',
        options: [
          { value: '', label: '全部' },
          { value: '0', label: '暂存' },
          { value: '1', label: '待审核' },
          { value: '3', label: '已通过' },
          { value: '2', label: '已驳回' },
          { value: '4', label: '已撤回' },
        ],
      },
    ],
  },

  form: {
    missing: '请填写必填项',
    sections: [
      {
        title: '基本信息',
        rows: [
          { key: 'reason', label: '申请事由', kind: 'text', required: true, placeholder: '请输入事由' },
          { key: 'quantity', label: '设备数量', kind: 'number', required: true },
          { key: 'useLocation', label: '使用地点', kind: 'text', required: true },
          { key: 'useNickName', label: '使用人', kind: 'text', required: true },
          { key: 'returnDate', label: '归还时间', kind: 'date' },
        ],
      },
      {
        title: '设备需求',
        rows: [{ key: 'demand', kind: 'area', required: true, placeholder: '请详细描述设备需求' }],
      },
      {
        title: '申请备注',
        rows: [{ key: 'remark', kind: 'area', placeholder: '请输入申请备注（非必填项）' }],
      },
      {
        title: '其他附件',
        rows: [
          {
            key: 'fileKey',
            kind: 'files',
            ...severalAtOnce,
            accept: ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'jpg', 'jpeg', 'png'],
          },
        ],
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '无',
      rows: [
        { label: '申请编号', value: 'applicationNo' },
        { label: '申请事由', value: 'reason' },
        { label: '设备数量', value: 'quantity' },
        { label: '使用地点', value: 'useLocation' },
        { label: '使用人', value: 'useNickName' },
        { label: '归还时间', value: 'returnDate' },
      ],
    },
    { title: '设备需求', none: '无', rows: [{ value: 'demand', kind: 'block' }] },
    { title: '申请备注', none: '无', rows: [{ value: 'remark', kind: 'block' }] },
    { title: '相关附件', rows: [{ value: 'fileKey', kind: 'files' }] },
  ],
}
