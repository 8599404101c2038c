/*
 * Row lists that tell an approver what to read of each kind of office document. A row pairs a
 * label with either a field name or a function of the document, and `when` functions decide on
 * rows that depend on the data. The start and end rows are shared by leave, overtime and the legs
 * of a trip, while small helpers write amounts with their unit. The asset list has to work on two
 * shapes of data, the task and the loaded application, so several of its rows try one field and
 * then another. approvals.ts imports this module on demand and passes one list to `approvalView`.
 */
import { nameFrom, programs } from '@/api/lookups'
import { currency } from '@/common/money'
import { optionOf } from '@/common/options'
import { valuesIn, type AnyDoc } from '@/components/fields/fields'
import type { Id, Lines, Section, Shown } from '@/documents/shapes'
import { costOf, types as assetTypes, type AssetsApplication } from './assets'
import type { EquipmentUse } from './equipmentUse'
import type { LaborFee } from './laborFee'
import { isOther as isOtherLeave, typeOf, type LeaveApplication } from './leave'
import type { LicenseBorrow } from './licenseBorrow'
import type { OfficialTravel } from './officialTravel'
import { isOther as isOtherOvertime, types as overtimeTypes, type OvertimeApplication } from './overtime'
import { fullTime } from './period'
import type { SealApplication } from './seal'

// What approvers read of the documents that staff file in this area.

/** A user who has decided already reads less. */
const notHandled = ({ isHandled }: AnyDoc) => !isHandled

/**
 * The narrowest shape the shared rows need. A document or a line must have both fields as text
 * before `period` can be spread among its rows.
 */
interface Period {
  startDate: string
  endDate: string
}
/**
 * Spread into leave, overtime and each travel leg, so a change of label or date format here shows
 * in all three.
 */
const period: Shown<Period>[] = [
  { label: '开始时间', value: ({ startDate }) => fullTime(startDate) },
  { label: '结束时间', value: ({ endDate }) => fullTime(endDate) },
]

/**
 * The department and post rows drop out once `isHandled` is set. `deptName` may come from the
 * `fills` of the leave entry in approvals.ts and not from the document itself. The text for no
 * days, '0天', has its unit written in, as `unit` is given apart from it.
 */
export const leaveSections: Section<LeaveApplication>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'createBy' },
      { label: '所在部门', value: 'deptName', when: notHandled },
      { label: '职务', value: 'postName', when: notHandled },
      { label: '请假类型', value: doc => typeOf(doc, '未知类型'), none: '加载中...' },
      { label: '其他说明', value: 'otherDesc', when: isOtherLeave },
      ...period,
      { label: '请假天数', value: 'calculatedDays', unit: '天', none: '0天' },
      { label: '申请时间', value: 'createTime', none: '' },
      { label: '请假事由', value: 'reason', kind: 'block' },
    ],
  },
  {
    rows: [
      { label: '相关附件', value: 'attachmentIds', kind: 'files' },
      { label: '关联审批单', value: 'relationIds', kind: 'approvals' },
    ],
  },
]

/**
 * A type code missing from `overtimeTypes` gives no option, so `?.` yields undefined and `??`
 * turns it into '未知类型'; that row does not fall back on the '-' of its section. Attachments sit in
 * `fileKey` here, where leave has `attachmentIds`.
 */
export const overtimeSections: Section<OvertimeApplication>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'submitAuditUser' },
      { label: '所属主体', value: 'signName' },
      { label: '所在部门', value: 'deptName' },
      { label: '加班类型', value: ({ type }) => optionOf(overtimeTypes, type)?.label ?? '未知类型' },
      { label: '类型说明', value: 'otherInstructions', when: isOtherOvertime },
      ...period,
      { label: '加班天数', value: 'calculatedDays', unit: '天', none: '0天' },
      { label: '申请时间', value: 'createTime', none: '' },
      { label: '加班事由', value: 'reason', kind: 'block' },
    ],
  },
  { rows: [{ label: '相关附件', value: 'fileKey', kind: 'files' }] },
]

/**
 * The traveller's row needs a non-empty `nickName`, while an empty companion row stays. Inside
 * `details` the rows read from one leg, so the spread `period` takes the leg's own dates, and its
 * `details` field is the text of that leg, not the list.
 */
export const officialTravelSections: Section<OfficialTravel>[] = [
  {
    none: '-',
    rows: [
      { label: '所属主体', value: 'companyName' },
      { label: '申请人', value: 'createBy' },
      { label: '出差人', value: 'nickName', when: ({ nickName }) => nickName },
      { label: '同行人员', value: 'accompanyingPersonnelName' },
      { label: '出差事由', value: 'reason' },
      { label: '出差天数', value: 'calculatedDays', unit: '天', none: '0天' },
      { label: '预计费用', value: 'expenses', unit: '元', none: '0元' },
      { label: '申请时间', value: 'createTime', kind: 'minute' },
    ],
  },
  {
    none: '-',
    rows: [
      {
        key: 'details',
        // Given 2, the heading reads '行程 2'.
        label: number => `行程 ${number}`,
        kind: 'lines',
        rows: [
          { label: '项目名称', value: 'programName' },
          { label: '目的地', value: 'destination' },
          { label: '交通工具', value: ({ transport }) => valuesIn(transport), kind: 'tag', none: '' },
          ...period,
          { label: '出差路线', value: 'route', kind: 'block' },
          { label: '出差内容', value: 'details', kind: 'block' },
        ],
      },
    ],
  },
]

/**
 * Writes the unit into the text itself, so the rows that use it set neither `kind` nor `unit`. The
 * result ends in 元 even for a missing amount, which means the section's '-' does not replace it.
 */
const yuan = (amount?: Id) => `${currency(amount)}元`
/** Until the application has loaded, its task tells the same by other names. */
interface AssetsTask extends AssetsApplication {
  /**
   * Read only where `userName` is empty; `contractCompanyName` does the same for `companyName`,
   * and `assetItems` for `items`.
   */
  submitAuditUser?: string
  contractCompanyName?: string
  assetItems?: AssetsApplication['items']
}
/**
 * Builds one and the same table for either key, so the task's lines and the application's lines
 * cannot drift apart. The subtotal is worked out from the line by `costOf`, the function the form
 * uses too: 3 pieces at 20 give 60, which `yuan` then formats.
 */
const assetLines = (key: 'items' | 'assetItems'): Lines<AssetsTask> => ({
  key,
  label: '资产明细',
  kind: 'lines',
  rows: [{ label: '资产名称', value: 'assetName' }],
  more: [
    { label: '规格型号', value: 'specification', when: ({ specification }) => specification },
    { label: '数量', value: 'quantity', none: '' },
    { label: '单价', value: ({ unitPrice }) => yuan(unitPrice) },
    { label: '拟使用人', value: 'intendedUser', when: ({ intendedUser }) => intendedUser },
    { label: '小计', value: line => yuan(costOf(line)) },
  ],
})

/**
 * The name on the document wins; `||` makes an empty name, too, fall through to the lookup by id.
 * It serves as both `value` and `when` of its row, so the row disappears if neither way finds a
 * name.
 */
const projectOf = ({ programName, programId }: AssetsApplication) =>
  programName || nameFrom(programs, programId)

/**
 * Both line tables are listed, but the second shows only while `items` is absent. An empty array
 * counts as present, so a loaded application without lines does not bring the task's lines back.
 * The total at the end is the stored `totalAmount`, not a sum of the subtotals above it.
 */
export const assetsSections: Section<AssetsTask>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: doc => doc.userName || doc.submitAuditUser },
      { label: '所属主体', value: doc => doc.companyName || doc.contractCompanyName },
      { label: '类型', value: ({ type }) => optionOf(assetTypes, type)?.label },
      { label: '关联项目', value: projectOf, when: projectOf },
      { label: '预算总额', value: 'budget', kind: 'money', unit: '元', none: '0.00元' },
      { label: '申请原因', value: 'reason' },
      { label: '推荐供应商名单', value: 'supplierList', kind: 'block', when: doc => doc.supplierList },
      assetLines('items'),
      { ...assetLines('assetItems'), when: ({ items }) => !items },
      {
        label: '合计',
        value: 'totalAmount',
        kind: 'money',
        unit: '元',
        none: '0.00元',
        tone: () => 'info',
      },
    ],
  },
  { rows: [{ label: '相关附件', value: 'attachmentIds', kind: 'files' }] },
]

/**
 * Project and name seal vanish when empty, whereas the company and the content stay and show '-'.
 * Department and post follow the same rule as for leave: they go once the user has decided.
 */
export const sealSections: Section<SealApplication>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'submitAuditUser' },
      { label: '申请时间', value: 'createTime' },
      { label: '所在部门', value: 'deptName', when: notHandled },
      { label: '职务', value: 'postName', when: notHandled },
      { label: '印章类型', value: ({ sealType }) => valuesIn(sealType), kind: 'tag', none: '' },
      { label: '关联项目', value: 'programName', when: ({ programName }) => programName },
      { label: '人名章', value: 'nameSeal', when: ({ nameSeal }) => nameSeal },
      { label: '盖章主体', value: 'company' },
      { label: '用章内容', value: 'sealUsageContext' },
    ],
  },
  { rows: [{ label: '相关附件', value: 'annex', kind: 'files' }] },
]

/**
 * The counterpart of `yuan` with the sign in front. As the sign is part of the text, a missing
 * amount does not turn into the section's '-'.
 */
const signed = (amount?: Id) => `¥${currency(amount)}`

/**
 * `nickName` occurs twice with different owners: in the outer rows it is the applicant's, inside
 * `details` the payee's. The total comes from `money`, the server's sum, and is not added up from
 * the lines here.
 */
export const laborFeeSections: Section<LaborFee>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'nickName' },
      { label: '申请事由', value: 'reason', kind: 'block' },
      { label: '申请总金额', value: 'money', kind: 'money', none: '0.00', tone: () => 'info' },
      {
        key: 'details',
        label: '劳务明细',
        kind: 'lines',
        rows: [{ label: '姓名', value: 'nickName' }],
        more: [
          { label: '劳务名称', value: 'laborName' },
          { label: '身份证号', value: 'idNumber' },
          { label: '联系电话', value: 'phoneNumber' },
          { label: '应付金额', value: ({ requiredMoney }) => signed(requiredMoney) },
          { label: '税费', value: ({ tax }) => signed(tax) },
          { label: '实发金额', value: ({ netMoney }) => signed(netMoney) },
          { label: '备注', value: 'remarks', kind: 'block', when: ({ remarks }) => remarks },
        ],
      },
    ],
  },
  {
    rows: [
      { label: '申请备注', value: 'remark', kind: 'block' },
      { label: '相关附件', value: 'fileKeys', kind: 'files' },
    ],
  },
]

/**
 * The first section puts '-' for empty values; the second sets no such text for remark and files.
 * '-天' repeats the unit because it replaces the whole value.
 */
export const licenseBorrowSections: Section<LicenseBorrow>[] = [
  {
    none: '-',
    rows: [
      { label: '申请事由', value: 'reason' },
      { label: '证照类别', value: 'licenseType' },
      { label: '借用期限', value: 'borrowedDays', unit: '天', none: '-天' },
      { label: '使用内容', value: 'usageContent', kind: 'block' },
    ],
  },
  {
    rows: [
      { label: '申请备注', value: 'remark', kind: 'block' },
      { label: '相关附件', value: 'fileKey', kind: 'files' },
    ],
  },
]

/**
 * The form does not require a return date, so its row is left out when empty and not shown as '-'.
 */
export const equipmentUseSections: Section<EquipmentUse>[] = [
  {
    none: '-',
    rows: [
      { label: '申请事由', value: 'reason' },
      { label: '设备数量', value: 'quantity' },
      { label: '使用地点', value: 'useLocation' },
      { label: '使用人', value: 'useNickName' },
      { label: '归还时间', value: 'returnDate', when: ({ returnDate }) => returnDate },
      { label: '设备需求', value: 'demand', kind: 'block' },
    ],
  },
  {
    rows: [
      { label: '申请备注', value: 'remark', kind: 'block' },
      { label: '相关附件', value: 'fileKey', kind: 'files' },
    ],
  },
]
