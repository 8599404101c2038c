/*
 * Adds the office requests that go beyond the common handling of forms: choice lists, the
 * departments of a company, new files for a seal application and the message scenes.
 */
import { companies } from '../../company'
import { documentsOf, kindOf } from '../../documents'
import { refuse, route } from '../../http'
import { hasRole, type User } from '../../people'
import { serveRecords } from '../../records'
import { leaveTypes } from './kinds'
import { messageTypes, receiverTypes, scenes } from './scenes'

route('GET', 'datamanager/leave/type/list/name', () => ({ rows: leaveTypes, total: leaveTypes.length }))

// The id in the path is text, so the company's id is converted before comparing. An unknown
// company gives an empty list.
route('GET', 'datamanager/signature/depts/:signId', ({ params }) => ({
  data: companies.find(company => String(company.id) === params.signId)?.departments ?? [],
}))

/** Changes the files of a seal application. The applicant can do this in every state, also after the approval. */
route('POST', 'datamanager/seal/updateSealFile', ({ user, body }) => {
  const documents = documentsOf(kindOf('sealApplication'))
  const document = documents.get(body.id) ?? refuse('单据不存在')
  if (document.applicant !== user.id) refuse('只能操作本人的单据')
  // The stored fields are spread in first, so replacing `fields` changes the files and keeps the
  // rest of the application.
  documents.change(body.id, { fields: { ...document.fields, annex: body.annex } })
})

// --- Message scenes

const mayChangeScenes = (user: User) =>
  hasRole(user, 'director') || user.postList.some(({ postName }) => postName === '行政专员')

route('GET', 'datamanager/scene/msgType/list', () => ({ data: messageTypes }))
route('GET', 'datamanager/scene/receiverType/list', () => ({ data: receiverTypes }))
serveRecords({
  path: 'datamanager/scene',
  table: scenes,
  list: 'listAll',
  // Directors and holders of one administrative post pass, everyone else is refused.
  checkUser: user => mayChangeScenes(user) || refuse('只有行政人员可以修改消息场景'),
})
