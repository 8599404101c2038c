/*
 * Serves the payment of claims, their transfer to the accounting program, and the upload, listing
 * and deletion of invoices. A claim must reach its payment step before `pay` accepts money, and
 * must have a payment before `post` gives it a number. Invoices hold no link to a claim: `claimOf`
 * works it out again on each call, so changes to a claim also change what the invoice routes
 * reply. Checks come before writes, and they rely on `refuse` not returning.
 */
import { companies } from '../../company'
import { documentsOf, flowTypeOf, kindOf, viewDocument, type Document } from '../../documents'
import { flowOf, openTaskOf } from '../../flows'
import { page, refuse, route, type Call } from '../../http'
import { hasRole, staff, type User } from '../../people'
import { addressOf } from '../../files'
import { addInvoice, claimOf, invoices, typeOf, unpack, viewInvoice, type Invoice } from './invoices'
import { dueOn, pay, post, postingOf } from './payments'

const mustBeFinance = (user: User) => hasRole(user, 'finance') || refuse('只有财务人员可以操作')
const claims = () => kindOf('reimbursement')
const claimOfId = (id: unknown) => documentsOf(claims()).get(id) ?? refuse('报销单不存在')

route('GET', 'datamanager/reimbursement/employee', ({ query }) =>
  page(
    staff().map(({ userId, nickName }) => ({ userId, nickName })),
    query,
  ),
)

// --- Finance pays claims, and sends them to the accounting program

const accounts = companies.map(({ id, name }) => ({ id, accountName: `${name}基本户` }))
route('GET', 'datamanager/reimbursement/pay/:id', ({ user }) => {
  mustBeFinance(user)
  return { rows: accounts, total: accounts.length }
})

route('POST', 'datamanager/reimbursement/pay', ({ user, body }) => {
  mustBeFinance(user)
  const document = claimOfId(body.reimbursementId)
  const claim = viewDocument(claims(), document)
  const flow = flowOf(flowTypeOf(claims(), document), document.id)
  // The claim can be paid after approval, or while its open task is the one for uploading the
  // receipt. Without a flow it is refused.
  const canBePaid = flow?.state === 'approved' || (flow && openTaskOf(flow)?.node === '上传回单')
  if (!canBePaid) refuse('报销单尚未审批到付款环节')
  const amount = Number(body.amount)
  // Written as a negated comparison so that NaN, from a missing or unreadable amount, is refused
  // too.
  if (!(amount > 0)) refuse('请输入付款金额')
  // `dueOn` subtracts in whole cents: 100.10 requested and 60.05 paid leave 10010 - 6005 = 4005,
  // so 40.05 may still be paid.
  if (amount > dueOn(claim)) refuse('付款金额不能大于未付金额')
  if (!accounts.some(({ id }) => id === Number(body.accountId))) refuse('请选择付款账户')
  pay(document.id, Number(body.accountId), amount)
})

route('POST', 'datamanager/kingdee/push', ({ user, body }) => {
  mustBeFinance(user)
  const claim = viewDocument(claims(), claimOfId(body.dataID))
  // `withPayments` turns status 2 into 6 once anything is paid, so a part payment is enough here.
  if (claim.status !== '6') refuse('报销单尚未付款，不能推送')
  // One posting per claim: a second one would add another record for the same claim.
  if (postingOf(claim.id)) refuse('该报销单已推送，请勿重复推送')
  return { data: { paymentNo: post(Number(claim.id)) } }
})

// --- Invoices

const view = (invoice: Invoice) =>
  viewInvoice(invoice, (claim: Document) => viewDocument(claims(), claim).reimbursementNo)

/**
 * Filters run after `view` because `issueDate` and `reimbursementNo` exist only in the reply. An
 * invoice that is not yet recognised has no issue date, so a search by date leaves it out.
 */
function list({ query }: Call, test: (invoice: Invoice) => boolean) {
  const { remark = '', issueDate, buyerId, reimbursementStatus } = query
  const rows = invoices
    .filter(test)
    .reverse()
    .map(view)
    .filter(
      row =>
        String(row.remark).includes(remark) &&
        (!issueDate || row.issueDate === issueDate) &&
        (!buyerId || String(row.buyerId) === buyerId) &&
        (!reimbursementStatus || (row.reimbursementNo ? '1' : '0') === reimbursementStatus),
    )
  return page(rows, query)
}
route('GET', 'datamanager/invoice/list', call => {
  mustBeFinance(call.user)
  return list(call, () => true)
})
route('GET', 'datamanager/invoice/myInvoices', call => list(call, ({ owner }) => owner === call.user.id))

const invoiceFor = (id: unknown, user: User) => {
  const invoice = invoices.get(id) ?? refuse('发票不存在')
  return invoice.owner === user.id || hasRole(user, 'finance') ? invoice : refuse('您无权查看该发票')
}
route('GET', 'datamanager/invoice/getAttachmentKey/:id', call => ({
  msg: addressOf(call, invoiceFor(call.params.id, call.user).fileKey),
}))
route('GET', 'datamanager/reimbursement/invoices/:id', call => {
  const claim = claimOfId(call.params.id)
  const rows = invoices
    .filter(invoice => claimOf(invoice)?.id === claim.id)
    .map(({ id, fileKey }) => ({ id, attachmentKey: fileKey }))
  return { rows, total: rows.length }
})

route('DELETE', 'datamanager/invoice/:id', ({ user, params }) => {
  const invoice = invoices.get(params.id) ?? refuse('发票不存在')
  if (invoice.owner !== user.id) refuse('只能删除本人的发票')
  // `claimOf` counts claims in review or approved, so a rejected claim does not keep its invoices
  // from being deleted.
  if (invoice.verificationStatus || claimOf(invoice)) refuse('发票已核验或已报销，不能删除')
  invoices.remove(invoice.id)
})

const readContent = async (file: File) => Buffer.from(await file.arrayBuffer())

route('POST', 'datamanager/invoice/employeeUpload', async ({ user, body, files }) => {
  const uploads = files('files')
  if (!uploads.length) refuse('请选择文件')
  // All names are checked before the first file is saved, so one wrong type stops the whole
  // upload. This also justifies the `!` after `typeOf` below.
  if (uploads.some(({ name }) => !typeOf(name))) refuse('仅支持图片和PDF格式的发票')
  const added = uploads.map(async file => {
    const content = { fileName: file.name, type: typeOf(file.name)!, content: await readContent(file) }
    return addInvoice(user, content, { remark: String(body.remark ?? '') })
  })
  return { data: (await Promise.all(added)).map(({ fileKey, fileName }) => ({ fileKey, fileName })) }
})

route('POST', 'datamanager/invoice/accountantUpload', async ({ user, body, files }) => {
  mustBeFinance(user)
  const buyer = companies.find(({ id }) => id === Number(body.buyerId)) ?? refuse('请先选择购买方')
  const [archive] = files('file')
  if (!archive) return refuse('请选择文件')
  const invoiceFiles = /\.zip$/i.test(archive.name)
    ? unpack(await readContent(archive))
    : refuse('本机服务器只能解压zip文件')
  // The remark is the file name without its ending: `taxi 35.50.pdf` gives `taxi 35.50`. The
  // chosen buyer replaces the uploader's own company, which `addInvoice` would use otherwise.
  const added = invoiceFiles.map(file =>
    addInvoice(user, file, { buyerId: buyer.id, remark: file.fileName.replace(/\.\w+$/, '') }),
  )
  return { data: added.map(({ fileKey, fileName }) => ({ fileKey, fileName })) }
})
