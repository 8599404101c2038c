import { isSame, optionOf, type Id, type Option } from '@/common/options'
import { shallowReactive } from 'vue'
import type { Codes } from '@/common/codes'
import { defaultOption } from '@/common/defaultOption'
import { lastWrite, sessionToken } from '@/common/request'
import { useSession } from '@/store/session'
import { getList, path } from './requests'

// What many screens offer to choose from. Each list is asked for once, however many fields and lines need it.

export type Record = { [key: string]: unknown }

const kept = new Map<string, { answer: Promise<unknown>; token: string; at: number }>()
const holds = 60_000

/** What a path answers. It holds for a minute, or until something is saved. */
export function rememberedFrom<T>(
  ask: (path: string, query?: object) => Promise<T>,
  path: string,
  query?: object,
): Promise<T> {
  const key = path + JSON.stringify(query ?? {})
  const found = kept.get(key)
  const isFresh =
    found && found.token === sessionToken() && found.at > Math.max(lastWrite(), Date.now() - holds)
  if (isFresh) return found.answer as Promise<T>
  const answer = ask(path, query)
  kept.set(key, { answer, token: sessionToken(), at: Date.now() })
  answer.catch(() => kept.delete(key))
  return answer
}
const remembered = (path: string, query?: object) => rememberedFrom(getList<Record>, path, query)

/**
 * Options from a server list, named by two of its fields; each brings its record along. Where a field has several
 * names, the first that a record has counts.
 */
export async function optionsFrom(
  path: string,
  valueKeys: string | string[],
  labelKeys: string | string[],
  query?: object,
): Promise<Option[]> {
  const read = (record: Record, keys: string | string[]) =>
    [keys].flat().reduce<unknown>((found, key) => found || record[key], undefined)
  return (await remembered(path, query))
    .map(record => ({
      value: read(record, valueKeys) as Option['value'],
      label: String(read(record, labelKeys) ?? ''),
      record,
    }))
    .filter(({ value, label }) => value !== undefined && label)
}

type Source = () => Promise<Option[]>
const known = shallowReactive(new Map<Source, Option[]>())
const asked = new Map<Source, number>()
/**
 * What an id stands for, once its list is there. Nobody waits for it: whoever shows a name is drawn again when it
 * is known.
 */
function knownOption(source: Source, id: unknown): Option | undefined {
  const found = optionOf(known.get(source) ?? [], id)
  const isNew = !found && isSame(id, id) && Date.now() - (asked.get(source) ?? 0) > holds
  if (isNew) {
    asked.set(source, Date.now())
    source().then(
      options => known.set(source, options),
      () => asked.delete(source), // the client has told it
    )
  }
  return found
}
/** `unknown` names an id that the list doesn't have, once it is there. */
export const nameFrom = (source: Source, id: unknown, unknown?: string) =>
  knownOption(source, id)?.label ?? (known.has(source) ? unknown : undefined)

/** Most records keep an entry's value, some its code. */
export const dictionary = (type: string, by: 'dictValue' | 'dictCode' = 'dictValue') =>
  optionsFrom(path`system/dict/data/type/${type}`, by, 'dictLabel')

/** Chooses the first one in a new record. */
export const firstChosen = async (options: Promise<Option[]>) =>
  (await options).map((option, place) => ({ ...option, preset: !place }))

/** Codes and their names; the codes are numbers where they look like some. */
export const coded = (names: Codes): Option[] =>
  Object.entries(names).map(([code, label]) => ({ value: /^\d+$/.test(code) ? Number(code) : code, label }))
export const yesNo: Option[] = [
  { value: 1, label: '是' },
  { value: 0, label: '否' },
]

// --- The company

interface Node {
  id: Id
  label: string
  children?: Node[]
}
const tree = async () => (await remembered('system/user/deptTree')) as unknown as Node[]
const nodeOption = (node: Node): Option => ({ value: node.id, label: node.label, record: node })

/** The user's own company is chosen already. */
export const companies = async () => withOwn((await tree()).map(nodeOption))
/** The same companies, as some forms are given them. */
export const groupCompanies = async () =>
  withOwn(await optionsFrom('system/dept/getCompanyList', 'deptId', 'deptName'))
async function withOwn(options: Option[]): Promise<Option[]> {
  const session = useSession()
  if (!session.defaultCompanyId) await session.loadUserInfo().catch(() => {})
  const ownCompany = defaultOption(options, session.defaultCompanyId, 'value')
  return options.map(option => ({ ...option, preset: option === ownCompany }))
}
export async function departments(company: Id | undefined): Promise<Option[]> {
  if (!company) return []
  return ((await tree()).find(({ id }) => isSame(id, company))?.children ?? []).map(nodeOption)
}
export const posts = () => optionsFrom('system/post/optionselect', 'postId', 'postName')
export const employees = () => optionsFrom('datamanager/employee/getEmployeeList', 'name', 'name', whole)
/** Projects that expenses and travel belong to. */
export const projects = () => optionsFrom('datamanager/nonSaleOrder/getProgram', 'id', 'programName', whole)
/** Projects that seals and assets belong to. */
export const programs = () => optionsFrom('datamanager/program/allList', 'id', 'programName', whole)

/** The server makes pages, unless all are asked for. */
const whole = { pageNum: 1, pageSize: 9999 }

// --- Factories and their suppliers

/** The user's own factory alone, or all of them. */
export async function factories(): Promise<Option[]> {
  const all = await optionsFrom('datamanager/factory/getAllList', 'id', ['name', 'factoryName', 'shortName'])
  const ownFactory = all.filter(({ value }) => isSame(value, useSession().userInfo.vroFactoryId))
  return ownFactory.length ? ownFactory.map(option => ({ ...option, preset: true })) : all
}
/** Who supplies a factory; without one, all suppliers. */
export const suppliers = (factoryId?: number | string) =>
  optionsFrom('datamanager/materialinspection/listSupplier', 'id', 'name', { factoryId })

// --- Customers

interface Party {
  userId?: Id
  id?: Id
  customerName?: string
  companyname?: string
  subUsers?: Party[]
}
const partyOption = (party: Party, detail?: string): Option => ({
  value: party.userId ?? party.id ?? 0,
  label: party.customerName ?? party.companyname ?? '',
  detail,
  record: party,
})
async function partiesOf(path: string): Promise<Option[]> {
  const all = await remembered(path, { pageNum: 1, pageSize: 1000 })
  return (all as Party[]).flatMap(party => {
    const customer = partyOption(party)
    return [customer, ...(party.subUsers ?? []).map(unit => partyOption(unit, `${customer.label}的使用单位`))]
  })
}
/** Customers that sign contracts, each followed by the units that use what it buys. */
export const parties = () => partiesOf('datamanager/customer/getUserListForAppByPage')
/** The same, as whoever visits them may see them. */
export const visited = () => partiesOf('datamanager/salesVisitor/getVroUserByName')
/** Any customer, found by a part of the name. */
export const customers = {
  search: (companyName: string) =>
    optionsFrom('datamanager/customer/listAuditcustomer', 'userId', 'companyName', { companyName }),
}
