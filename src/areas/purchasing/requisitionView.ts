/*
 * Loads a requisition as one flat record and describes how an approval page shows, edits and saves
 * it. `loadRequisition` fills gaps in the reply, `load` then puts the budget of the task over the
 * loaded one, and `decision` hands the edited record to `save`. The recommended suppliers travel
 * as two strings joined by ",", one of ids and one of names.
 */
import { optionsFrom } from '@/api/lookups'
import { get, path } from '@/api/requests'
import { updateApplyMoneny } from '@/api/workflow'
import { idNumber } from '@/common/options'
import { noDocument } from '@/common/request'
import { isNone } from '@/components/fields/fields'
import type { ApprovalView, Id } from '@/documents/shapes'

interface Supplier {
  supplierId: Id
  supplierName: string
}
interface Reply {
  apply?: Partial<ReviewedRequisition>
  storages?: unknown
  recommendSuppliers?: Supplier[]
}
/** A requisition for its approvers, who may change the budget, the suppliers and the remark. */
interface ReviewedRequisition {
  id: Id
  signName?: string
  deptName?: string
  applyContent: string
  productCategoryId: string
  planMoney: Id
  arriveDate: string
  recommendSupplierIds: string
  supplierNames: string
  applyRemark: string
  storages: unknown
  submitAuditUser?: string
}

/**
 * Ids and names are taken from the same array in the same order, so the nth name belongs to the
 * nth id.
 */
const namesOf = (suppliers: Supplier[]) => suppliers.map(({ supplierName }) => supplierName)

/** Loads a requisition with the suppliers that its approvers recommend. */
export async function loadRequisition(id: Id) {
  const { apply, storages, recommendSuppliers = [] } = await get<Reply>(path`datamanager/apply/${id}`)
  // A reply without `apply` counts as a missing document. The lines below can therefore read its
  // fields without a check.
  if (!apply) throw noDocument()
  return {
    id,
    applyContent: apply.applyContent ?? '',
    productCategoryId: apply.productCategoryId ?? '',
    planMoney: apply.planMoney || 0,
    arriveDate: apply.arriveDate ?? '',
    applyRemark: apply.applyRemark ?? '',
    storages,
    recommendSupplierIds: recommendSuppliers.map(({ supplierId }) => supplierId).join(','),
    supplierNames: namesOf(recommendSuppliers).join(','),
  }
}

/**
 * Sends the id and the three fields that approvers can edit, nothing else of the record. An
 * emptied budget goes out as 0.
 */
const save = (doc: ReviewedRequisition) => {
  const { id, planMoney, recommendSupplierIds, applyRemark } = doc
  return updateApplyMoneny({ id: idNumber(id), planMoney: planMoney || 0, recommendSupplierIds, applyRemark })
}

export const requisitionView: ApprovalView<ReviewedRequisition> = {
  heading: 'applyContent',
  fromTask: ['signName', 'deptName', 'arriveDate', 'submitAuditUser'],
  async load({ variables: { money } }, id) {
    const requisition = await loadRequisition(id)
    // Approvers decide on the budget in the task, which may differ from the requisition's own.
    return { ...requisition, planMoney: isNone(money) ? requisition.planMoney : (money as Id) }
  },
  sections: [
    {
      rows: [
        { label: '签约主体', value: 'signName', none: '' },
        { label: '需求部门', value: 'deptName', none: '' },
        { label: '采购内容', value: 'applyContent', none: '' },
        { key: 'planMoney', label: '预算金额', kind: 'money', none: '0.00' },
        { label: '到货时间', value: 'arriveDate', kind: 'date' },
        {
          key: 'recommendSupplierIds',
          label: '推荐供应商',
          kind: 'choices',
          severalAs: 'lines',
          placeholder: '添加供应商',
          // Without a category there is nothing to ask for, so no request is made. The category's
          // id goes out under the name `applyContent`, which is not the text that the record keeps
          // under that name.
          options: ({ productCategoryId }) =>
            productCategoryId
              ? optionsFrom('datamanager/apply/getRecommendSupplier', 'id', 'supplierName', {
                  applyContent: productCategoryId,
                  pageNum: 1,
                  pageSize: 1000,
                })
              : [],
          nameKey: 'supplierNames',
        },
        { key: 'applyRemark', label: '申请备注', kind: 'area', placeholder: '请输入备注' },
        { label: '请购附件', value: 'storages', kind: 'files' },
        { label: '经办人', value: 'submitAuditUser', none: '' },
      ],
    },
  ],
  // The caution is the start of a sentence, hence its comma at the end. It appears for a budget of
  // 0 and for one that is missing or no number. At 归档 there is no `save` at all; elsewhere a
  // rejection answers false and sends nothing, so edits are dropped.
  decision: (doc, { name }) => ({
    caution: Number(doc.planMoney) ? '' : '该请购单预算金额为0,',
    save: name === '归档' ? undefined : async decision => decision !== 'reject' && save(doc),
  }),
}
