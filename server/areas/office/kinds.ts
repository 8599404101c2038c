/*
 * Describes how each office form is served: its path, its requests, the field used as title and
 * the names that its replies need. Data is reshaped in two places. `fieldsIn` turns a sent body
 * into the stored fields, and `view` turns a reply into the shape that the app reads.
 */
import { programs } from '../../company'
import { labelOf } from '../../dictionaries'
import type { Fields } from '../../http'
import type { ServedKind } from '../../kind'
import { recordIn } from '../../input'

/**
 * The id is the position plus one, so the first name is 1 and the last is 9. Stored leaves keep
 * just this id: new names belong at the end, since one inserted earlier would rename the types of
 * existing leaves.
 */
export const leaveTypes = ['事假', '病假', '年假', '婚假', '产假', '陪产假', '丧假', '调休', '其他'].map(
  (name, index) => ({ id: index + 1, name }),
)

/**
 * Each entry is tied to its approval steps by `flowType`. The strings in `requests` join an HTTP
 * method with a path below `path`. In `adds` the key is the name in the reply and the value is the
 * document's own name for it. These names are already present when `view` runs, as the assets form
 * relies on. Where a `view` takes a field out of the reply and returns it under another name, the
 * old name disappears.
 */
export const kinds: ServedKind[] = [
  {
    flowType: 'leaveApplication',
    path: 'leave/application',
    requests: {
      list: 'GET list/nowEmployee',
      draft: 'PUT temporaryStorage/submit',
      submit: 'POST',
      resubmit: 'PUT temporaryStorage/resubmit',
      withdraw: 'PUT cancel/:id',
      remove: 'PUT delete/:id',
    },
    title: 'reason',
    adds: { createBy: 'applicant', employeeId: 'applicantId', postName: 'post', contactPhone: 'phone' },
    files: { storages: 'attachmentIds' },
    // Both ids are compared as text, because forms hold "3" where the list holds 3. An unknown id
    // leaves the name undefined.
    view: reply => ({
      ...reply,
      leaveTypeName: leaveTypes.find(type => String(type.id) === String(reply.leaveTypeId))?.name,
    }),
  },
  {
    flowType: 'overtimeApplication',
    path: 'overtime/application',
    requests: {
      list: 'GET getRecordsByStatus',
      draft: 'POST save',
      submit: 'PUT submit',
      withdraw: 'PUT cancel/:id',
    },
    title: 'reason',
    list: { format: 'whole' },
  },
  {
    flowType: 'officialTravelApplication',
    path: 'official-travel',
    requests: { submit: 'POST', resubmit: 'POST temporaryStorage/commit' },
    title: 'reason',
    fieldTypes: { details: 'rows' },
    adds: { createBy: 'applicant' },
    // The company is sent as its id and answered as its name, the journey is answered as `detailVOs`.
    view: ({ details, companyName, ...reply }) => ({
      ...reply,
      company: companyName,
      nickName: reply.employeeName,
      detailVOs: details,
    }),
  },
  {
    flowType: 'licenseBorrowApplication',
    path: 'license-borrow',
    title: 'reason',
    adds: { applicationNo: 'number' },
    list: { format: 'records' },
  },
  {
    flowType: 'signatureApplication',
    path: 'signature',
    title: 'title',
  },
  {
    flowType: 'equipmentUsageApplication',
    path: 'equipment-use',
    title: 'reason',
    adds: { applicationNo: 'number' },
    status: { codes: { approved: '3', rejected: '2' } },
  },
  {
    flowType: 'sealApplication',
    path: 'seal',
    requests: { submit: 'POST', resubmit: 'POST temporaryStorage/commit' },
    title: 'sealUsageContext',
    adds: { nickName: 'applicant', deptName: 'department', postName: 'post' },
    // The app sends the company's id and gets its name.
    view: ({ companyId, companyName, ...reply }) => ({
      ...reply,
      company: companyName,
      programName: programs.find(({ id }) => String(id) === String(reply.programId))?.programName,
      salesAreaName: labelOf('sales_area', reply.salesArea),
    }),
  },
  {
    flowType: 'assetsApplication',
    path: 'assets/application',
    requests: {
      list: 'GET list/nowUser',
      draft: 'PUT temporaryStorage/submit',
      submit: 'POST',
      resubmit: 'PUT temporaryStorage/resubmit',
      withdraw: 'PUT withdraw/:id',
      remove: 'PUT temporaryStorage/delete/:id',
    },
    title: 'reason',
    adds: { userName: 'applicant', deptName: 'department' },
    // The app sends three nested parts, which are stored as one flat record. `items` and
    // `companyId` come after the spread, so they win over equal names in `application`. Without a
    // company the id is undefined.
    fieldsIn: ({ application, items, contractCompany }) => ({
      ...recordIn(application),
      items,
      companyId: recordIn(contractCompany ?? {}).id,
    }),
    fieldTypes: { items: 'rows' },
    // Nests the flat record again for the app. A record with a reason, items, company id 7 and its
    // name gives `application` with the reason, `contractCompany` with id 7 and the name, and
    // still has all flat fields at the top level.
    view: reply => {
      const { items, userName, deptName, companyId, companyName, ...application } = reply
      return {
        ...reply,
        application,
        contractCompany: { id: companyId, name: companyName },
      }
    },
  },
  {
    flowType: 'laborFeeApplication',
    path: 'labor',
    title: 'reason',
    fieldTypes: { details: 'rows' },
    adds: { laborFeeApplicationNo: 'number', nickName: 'applicant', deptName: 'department' },
    // The total is worked out for each reply and not stored. Amounts may be text, so `Number`
    // keeps "100" and "50" from being joined: they give 150. No rows give 0.
    view: reply => ({
      ...reply,
      money: (reply.details as Fields[]).reduce((sum, { requiredMoney }) => sum + Number(requiredMoney), 0),
    }),
  },
  {
    flowType: 'drawingSealApplication',
    path: 'drawing-seal',
    requests: 'read',
    title: 'reason',
    adds: { applicationNo: 'number' },
  },
]
