/*
 * Joins the company's programs with staff, department and money figures, and serves the result in
 * two lists. Other purchasing code finds a project through projectOf and asks membersOf or
 * isMember who belongs to it. The purchase total of a project is not stored but summed from the
 * signed contracts when the list is read.
 */
import { companyName, programs } from '../../company'
import { page, route } from '../../http'
import { byNickName, type User } from '../../people'
import { signedContracts } from '../../purchases'
import { projectCategory } from './catalogue'

/** Further fields of the projects in company.ts, in the same order. */
const projectDetails: [staff: string[], deptId: number, contractMoney: number, budget: number][] = [
  [['吴刚'], 102, 4_860_000, 3_920_000],
  [['刘洋'], 102, 12_500_000, 9_870_000],
  [[], 101, 3_150_000, 2_480_000],
  [['王伟'], 101, 8_640_000, 7_015_000],
  [['刘洋'], 101, 1_980_000, 1_460_000],
]
const projects = programs.map((program, index) => {
  // Programs and details are paired by position alone. A program without an entry at its index
  // would make this destructuring throw while the module loads.
  const [staff, deptId, contractMoney, budget] = projectDetails[index]!
  return { ...program, staff, deptId, contractMoney, budget, programCategoryId: projectCategory }
})
/**
 * Comparing as strings lets 301 and '301' find the same project, since ids come from stored fields
 * as well as from requests.
 */
export const projectOf = (id: unknown) => projects.find(project => String(project.id) === String(id))

const idOf = (name: string) => byNickName(name)?.userId
/** The people of a project: its manager and staff answer the questions of bidders. */
export function membersOf(programId: unknown) {
  const project = projectOf(programId)
  return {
    managerName: idOf(project?.managerName ?? ''),
    staffNames: (project?.staff ?? []).map(idOf).join(','),
  }
}
export function isMember(programId: unknown, user: User): boolean {
  // Membership goes by nickname, not by id. An unknown project leaves an undefined manager and no
  // staff, so nobody is a member of it.
  const { managerName, staff = [] } = projectOf(programId) ?? {}
  return [managerName, ...staff].includes(user.nickName)
}

/**
 * The strict comparison counts only contracts whose programId is stored as a number;
 * createContracts copies it unchanged from the requisition.
 */
const purchaseMoney = (id: number) =>
  signedContracts()
    .filter(({ fields }) => fields.programId === id)
    .reduce((total, { fields }) => total + Number(fields.contractMoney), 0)

route('GET', 'datamanager/program/list', ({ query }) => {
  const rows = projects.filter(({ programName }) => programName.includes(query.programName ?? ''))
  // staff is taken out here so that the names do not reach the reply.
  return page(rows, query, ({ staff, ...row }) => ({ ...row, purchaseMoney: purchaseMoney(row.id) }))
})
route('GET', 'datamanager/program/listByMain', ({ query }) =>
  page(projects, query, ({ id, programName, deptId, programCategoryId }) => ({
    ...{ id, programName, deptId, programCategoryId },
    deptName: companyName(deptId),
  })),
)
