import { isSame, optionOf, type Id, type Option } from '@/common/options'
import { shallowReactive } from 'vue'
import type { Codes } from '@/common/codes'
import { ownCompany } from '@/common/ownCompany'
import { lastWrite, sessionToken } from '@/common/request'
import { useSession } from '@/store/session'
import { getList, getRows, path } from './requests'

// The lists of choices that many screens offer. However many fields show a list, it is requested once.

/** A record of a server's list, with the field names of that list. */
type ListRecord = Record<string, unknown>

const cache = new Map<string, { reply: Promise<unknown>; token: string; time: number }>()
const lifetime = 60_000

/** Loads from a path, and uses the same reply again for a minute, or until the user saves something. */
export function cached<T>(
  load: (path: string, query?: object) => Promise<T>,
  path: string,
  query?: object,
): Promise<T> {
  const key = path + JSON.stringify(query ?? {})
  const entry = cache.get(key)
  const isFresh =
    entry && entry.token === sessionToken() && entry.time > Math.max(lastWrite(), Date.now() - lifetime)
  if (isFresh) return entry.reply as Promise<T>
  const reply = load(path, query)
  cache.set(key, { reply, token: sessionToken(), time: Date.now() })
  reply.catch(() => cache.delete(key))
  return reply
}
const cachedList = (path: string, query?: object) => cached(getList<ListRecord>, path, query)
const firstPage = async (path: string, query?: object) => (await getRows<ListRecord>(path, query)).rows

/**
 * Makes options from the records of a server list. The keys name the fields with the value and the label. Of several
 * keys the first one counts that has a value in the record.
 */
export async function optionsFrom(
  path: string,
  valueKeys: string | string[],
  labelKeys: string | string[],
  query?: object,
  load = getList<ListRecord>,
): Promise<Option[]> {
  const read = (record: ListRecord, keys: string | string[]) =>
    [keys].flat().reduce<unknown>((value, key) => value || record[key], undefined)
  return (await cached(load, path, query))
    .map(record => ({
      value: read(record, valueKeys) as Option['value'],
      label: String(read(record, labelKeys) ?? ''),
      record,
    }))
    .filter(({ value, label }) => value !== undefined && label)
}

type Source = () => Promise<Option[]>
const loadedLists = shallowReactive(new Map<Source, Option[]>())
/** When each was requested last, and in whose session: the next user may see more of it. */
const requests = new Map<Source, { token: string; time: number }>()
/**
 * The option with this id in a list that is loaded in the background. It is undefined at first; a screen that shows the
 * option is drawn again when the list is there.
 */
function loadedOption(source: Source, id: unknown): Option | undefined {
  const option = optionOf(loadedLists.get(source) ?? [], id)
  const hasId = isSame(id, id)
  const last = requests.get(source)
  const isFresh = last?.token === sessionToken() && Date.now() - last.time <= lifetime
  if (!option && hasId && !isFresh) {
    requests.set(source, { token: sessionToken(), time: Date.now() })
    source().then(
      options => loadedLists.set(source, options),
      () => requests.delete(source), // the request client has told the user
    )
  }
  return option
}
/** The name of an id, once its list has loaded; `missing` if the loaded list doesn't have the id. */
export const nameFrom = (source: Source, id: unknown, missing?: string) =>
  loadedOption(source, id)?.label ?? (loadedLists.has(source) ? missing : undefined)

/** The entries of a server dictionary. Most records store an entry's value, some its code. */
export const dictionary = (type: string, by: 'dictValue' | 'dictCode' = 'dictValue') =>
  optionsFrom(path`system/dict/data/type/${type}`, by, 'dictLabel')

/** The same options with the first one preset for new records. */
export const firstChosen = async (options: Promise<Option[]>) =>
  (await options).map((option, index) => ({ ...option, preset: index === 0 }))

/** Makes options from codes and their names. A code of digits becomes a number. */
export const codeOptions = (names: Codes): Option[] =>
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
const companyTree = async () => (await cachedList('system/user/deptTree')) as unknown as Node[]
const nodeOption = (node: Node): Option => ({ value: node.id, label: node.label, record: node })

/** All companies. The user's own one is preset. */
export const companies = async () => presetOwnCompany((await companyTree()).map(nodeOption))
/** All companies, from the path that some forms use in place of the tree. */
export const groupCompanies = async () =>
  presetOwnCompany(await optionsFrom('system/dept/getCompanyList', 'deptId', 'deptName'))
/** The same companies with the user's own one preset for new documents. */
export async function presetOwnCompany(options: Option[]): Promise<Option[]> {
  const session = useSession()
  if (!session.defaultCompanyId) await session.loadUserInfo().catch(() => {})
  const own = ownCompany(options, session.defaultCompanyId)
  return options.map(option => ({ ...option, preset: option === own }))
}
export async function departments(company: Id | undefined): Promise<Option[]> {
  if (!company) return []
  return ((await companyTree()).find(({ id }) => isSame(id, company))?.children ?? []).map(nodeOption)
}
export const posts = () => optionsFrom('system/post/optionselect', 'postId', 'postName')
export const employees = () => optionsFrom('datamanager/employee/getEmployeeList', 'name', 'name', onePage)
/** The projects for expenses and travel. */
export const projects = () =>
  optionsFrom('datamanager/nonSaleOrder/getProgram', 'id', ['programName', 'projectName', 'name'], onePage)
/** The projects for seals and assets. */
export const programs = () => optionsFrom('datamanager/program/allList', 'id', 'programName', onePage)

/** Asks for the whole list in one page. */
export const onePage = { pageNum: 1, pageSize: 9999 }

// --- Factories and their suppliers

/** The user's own factory, or all factories if the user belongs to none. */
export async function factories(): Promise<Option[]> {
  const all = await optionsFrom('datamanager/factory/getAllList', 'id', ['name', 'factoryName', 'shortName'])
  const ownFactory = all.filter(({ value }) => isSame(value, useSession().userInfo.vroFactoryId))
  return ownFactory.length ? ownFactory.map(option => ({ ...option, preset: true })) : all
}
/** The suppliers of a factory, or all suppliers without a `factoryId`. */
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
  const all = await cachedList(path, { pageNum: 1, pageSize: 1000 })
  return (all as Party[]).flatMap(party => {
    const customer = partyOption(party)
    return [customer, ...(party.subUsers ?? []).map(unit => partyOption(unit, `${customer.label}的使用单位`))]
  })
}
/** The customers that sign contracts. Each is followed by the units that use the goods. */
export const parties = () => partiesOf('datamanager/customer/getUserListForAppByPage')
/** The customers and units that the user may visit. */
export const visitParties = () => partiesOf('datamanager/salesVisitor/getVroUserByName')
/** All customers; the user searches them by a part of the name. */
const customersFor = (query: object) =>
  optionsFrom('datamanager/customer/listAuditcustomer', 'userId', 'companyName', query, firstPage)
export const customers = { search: (companyName: string) => customersFor({ companyName }) }
/** The same with the first thousand, for a filter that shows them before a search. */
export const allCustomers = {
  search: (companyName: string) => customersFor({ pageNum: 1, pageSize: 1000, companyName }),
  first: () => customersFor({ pageNum: 1, pageSize: 1000 }),
}
