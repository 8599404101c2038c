/*
 * Defines how a purchase requisition is stored and shown, and serves the routes that list, read,
 * change and delete it. The kind turns the app's form into stored fields and a stored document
 * back into a reply, while the document and flow functions do the saving and approving. Approval
 * calls createPlan, which starts the tender, and from then on the status shown comes from the
 * tender's stage. Changing an approved requisition must therefore remove the tender first.
 */
import { documentsOf, removeDocument, saveDocument, viewDocument, type Document } from '../../documents'
import { filesOf, saveUpload } from '../../files'
import { mayRead } from '../../flowRecords'
import { flowOf, openTaskFor, withdraw } from '../../flows'
import { page, refuse, route, type Call } from '../../http'
import type { ServedKind } from '../../kind'
import { hasRole, type User } from '../../people'
import { suppliersFor, suppliersNamed } from '../../purchases'
import { recordIn, rowsIn } from '../../input'
import { importTypeOf } from './catalogue'
import { isMember, membersOf, projectOf } from './projects'
import { applyNoOf, createPlan, inviteOf, removeTender, stageOf } from './tender'

export const requisition: ServedKind = {
  flowType: 'apply',
  path: 'apply',
  requests: { submit: 'POST', resubmit: 'PUT' },
  // A missing distributeStatus becomes NaN and so counts as a submission; 0 and '0' make a draft.
  isDraft: ({ apply }) => Number(recordIn(apply).distributeStatus) === 0,
  fieldsIn({ apply, files, details, processType }) {
    // The department is stored as signId, and the detail route turns it back into deptId. deptName
    // and detailFile are dropped, and the uploaded files shrink to a comma-separated list of keys.
    const { deptId, deptName, recommendSupplierIds, detailFile, ...fields } = recordIn(apply)
    return {
      ...fields,
      signId: deptId,
      fileKeys: rowsIn(files)
        .map(({ fileKey }) => fileKey)
        .join(','),
      details,
      processType,
      // The applicant's form has no suppliers, so those that approvers have recommended stay.
      ...(recommendSupplierIds ? { recommendSupplierIds } : {}),
    }
  },
  fieldTypes: { details: 'rows', planMoney: 'number' },
  title: 'applyContentStr',
  adds: {
    deptName: 'department',
    applyBy: 'applicant',
    statusDesc: 'stateName',
    processExecutionId: 'flowId',
  },
  status: { codes: { withdrawn: 0 } },
  // The tender starts at this point and nowhere else; other states leave it alone.
  onStateChange: (document, state) => state === 'approved' && createPlan(document),
  view(reply) {
    // Status '2' means approved, and the tender's stage then replaces it: with a plan in review
    // the reply has '4' and '采办方案审核中'. Other states keep their own status and text.
    const [status, statusDesc] = reply.status === '2' ? stageOf(Number(reply.id)) : [reply.status]
    return {
      ...reply,
      status: String(status),
      statusDesc: statusDesc ?? (status === 0 ? '暂存' : reply.statusDesc),
      programName: projectOf(reply.programId)?.programName,
      money: reply.planMoney,
      recommendSupplierNames: suppliersNamed(reply.recommendSupplierIds)
        .map(({ supplierName }) => supplierName)
        .join(','),
    }
  },
}
const requisitions = documentsOf(requisition)

/**
 * The applicant can read a requisition in any state. Drafts and withdrawn ones stay hidden from
 * everyone else; after that, project members, purchasers and people whom the flow admits may read.
 */
function mayReadRequisition(document: Document, user: User): boolean {
  if (document.applicant === user.id) return true
  if (document.state === 'draft' || document.state === 'withdrawn') return false
  const flow = flowOf('apply', document.id)
  return (
    isMember(document.fields.programId, user) ||
    hasRole(user, 'purchasing') ||
    (!!flow && mayRead(flow, user))
  )
}

// --- The list

const rowOf = (document: Document) => {
  // Uses the same view as a single document, so the list and the detail agree on status. The
  // invite fields are empty strings until an invitation exists.
  const row = viewDocument(requisition, document)
  return {
    applyId: document.id,
    applyNo: applyNoOf(document),
    applyTime: document.createTime,
    ...inviteOf(document.id),
    ...membersOf(row.programId),
    programCategoryId: projectOf(row.programId)?.programCategoryId,
    ...Object.fromEntries(
      [
        'applyContent',
        'status',
        'statusDesc',
        'programId',
        'programName',
        'productCategoryId',
        'planMoney',
        'applyBy',
        'processExecutionId',
      ].map(key => [key, row[key]]),
    ),
  }
}
route('GET', 'datamanager/execution/applyListNew', ({ user, query }) => {
  const { applyName = '', programId } = query
  // Reading rights are checked for each document before paging, so the list holds nothing that the
  // detail route would refuse. An empty name or project filter matches everything.
  const rows = requisitions
    .filter(
      document =>
        mayReadRequisition(document, user) &&
        (!programId || String(document.fields.programId) === programId) &&
        String(document.fields.applyContent).includes(applyName),
    )
    .reverse()
  return page(rows, query, rowOf)
})

// --- One requisition

const files = (keys: unknown) =>
  filesOf(String(keys ?? '')).map(({ fileKey, fileName }) => ({ fileKey, fileName }))

route('GET', 'datamanager/apply/:id{[0-9]+}', ({ user, params }) => {
  const document = requisitions.get(params.id) ?? refuse('请购单不存在')
  if (!mayReadRequisition(document, user)) refuse('您无权查看该单据')
  // These four are split off because the reply carries them elsewhere, renamed or not at all; the
  // rest goes into apply unchanged.
  const { details, fileKeys, signId, processType, ...fields } = document.fields
  const { signName, programName } = viewDocument(requisition, document)
  return {
    data: {
      apply: { ...fields, deptId: signId, id: document.id, applyNo: applyNoOf(document) },
      details,
      storages: files(fileKeys),
      detailFile: files(fields.detailFileKey),
      recommendSuppliers: suppliersNamed(fields.recommendSupplierIds).map(({ id, supplierName }) => ({
        supplierId: id,
        supplierName,
      })),
      signName,
      programName,
    },
  }
})

/**
 * The applicant can change a requisition until the tender is decided. Approval and tender then start again.
 */
route('PUT', 'datamanager/apply', ({ user, body }: Call) => {
  const { id } = recordIn(body.apply)
  const document = requisitions.get(id) ?? refuse('请购单不存在')
  if (document.applicant !== user.id) refuse('只能操作本人的单据')
  if (document.state === 'approved') {
    // The highest stage below the limit is 13, an award still in review, which can be undone. Only
    // 16, an approved award, is refused, because its contracts have been created.
    if (stageOf(document.id)[0] >= 14) refuse('请购单已定标，不能修改')
    // Tender records are found by the requisition's id. If they stayed, stageOf would report the
    // old plan or award again after the new approval.
    removeTender(document.id)
    requisitions.change(id, { state: 'withdrawn' })
  }
  // A running approval is ended before the document is saved again, so that approvers do not
  // decide on the old version.
  if (document.state === 'review') withdraw(flowOf('apply', id), user)
  // The last argument is true for a submission and false for a draft, so a changed requisition can
  // also be put back as a draft.
  saveDocument(requisition, user, body, !requisition.isDraft!(body))
})
route('DELETE', 'datamanager/apply/:id{[0-9]+}', ({ user, params }) =>
  removeDocument(requisition, params.id, user),
)

// The app sends an approver's changes just before the decision.
route('POST', 'datamanager/apply/updateApply', ({ user, body }) => {
  const { id, planMoney, recommendSupplierIds, applyRemark } = body
  const document = requisitions.get(id) ?? refuse('请购单不存在')
  // Only someone with an open task in this flow may change the figures. The change has to arrive
  // before the decision, which closes that task.
  if (!openTaskFor(flowOf('apply', id), user)) refuse('该任务已处理，请刷新后查看')
  // The stored fields come first so that the three values of the request win. Unlike in fieldsIn,
  // an empty supplier list replaces the old one.
  requisitions.change(id, { fields: { ...document.fields, planMoney, recommendSupplierIds, applyRemark } })
})
route('GET', 'datamanager/apply/getRecommendSupplier', ({ query }) =>
  page(suppliersFor(query.applyContent), query),
)

/** Stores a file with a list of goods. Its form must be that of the kind of purchase. */
route('POST', 'datamanager/apply/uploadFile', async ({ body, files }) => {
  const [file] = files('file')
  // A request without a file ends here too, because the optional call gives undefined.
  if (!file?.name.endsWith('.xlsx')) refuse('请上传xlsx格式的明细')
  // An empty classType is refused by itself, whatever importTypeOf returns for the category.
  if (!body.classType || body.classType !== importTypeOf(body.programCategoryId)) refuse('明细类型不正确')
  const { fileKey, fileName } = await saveUpload(file)
  return { data: { fileKey, fileName } }
})
