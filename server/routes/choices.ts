/*
 * Answers lookups only and changes nothing: programs are built here with ids 301 to 305, the rest
 * comes from other modules.
 */
import { companies } from '../company'
import { page, route } from '../http'
import { leaveTypes } from '../kinds/office'
import { staff } from '../people'

// What the forms of the documents offer to choose from.

const programs = [
  '宜兴工厂改造项目',
  '唐山工厂扩建项目',
  '眉山污水处理站运维项目',
  '城东污水处理厂提标改造项目',
  '华北管网水质监测项目',
].map((programName, index) => ({ id: 301 + index, programName }))

route('GET', 'datamanager/program/allList', () => ({ data: programs }))
route('GET', 'datamanager/nonSaleOrder/getProgram', () => ({ data: programs }))

route('GET', 'datamanager/leave/type/list/name', () => ({ rows: leaveTypes, total: leaveTypes.length }))

// The path gives `signId` as text, so ids are compared as strings. An unknown company yields an
// empty list.
route('GET', 'datamanager/signature/depts/:signId', ({ params }) => ({
  data: companies.find(company => String(company.id) === params.signId)?.departments ?? [],
}))

// `staff()` already leaves out disabled accounts.
route('GET', 'datamanager/employee/getEmployeeList', ({ query }) =>
  page(
    staff().map(({ userId, nickName }) => ({ id: userId, name: nickName })),
    query,
  ),
)
