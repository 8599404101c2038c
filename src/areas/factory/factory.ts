import { dictionary, factories, optionsFrom, cached } from '@/api/lookups'
import { getListQuietly, path } from '@/api/requests'
import { isSame } from '@/common/options'
import type { Id, Option } from '@/documents/shapes'
import { useSession } from '@/store/session'

// Whoever belongs to a factory works on that one alone; anyone else chooses.

export const ownFactory = (): Id => useSession().userInfo.vroFactoryId ?? ''

/** The one that a form is about before another was chosen: the first. */
export const firstFactory = async (): Promise<Id> => ownFactory() || ((await factories())[0]?.value ?? '')

/** Behind the "+" of a list: some forms work for one's own factory alone. */
export const ownForm = (path: string) => (ownFactory() ? path : undefined)

/** In a form; one's own is filled in. */
export const factoryField = {
  key: 'factoryId',
  label: '工厂',
  kind: 'choice',
  required: '请选择工厂',
  when: () => !ownFactory(),
  follows: () => ownFactory() || undefined,
  options: async () => (await factories()).map((option, place) => ({ ...option, preset: !place })),
} as const

// --- Its people and products, as choices in a form

export const inspectors = async (): Promise<Option[]> =>
  ownFactory()
    ? optionsFrom(path`datamanager/materialinspection/inspectors/${ownFactory()}`, 'userId', 'nickName')
    : []
export const samplers = async () => (ownFactory() ? dictionary(`sample_person_${ownFactory()}`) : [])

/** Kinds of agent are stored as "kvt_j" and read "KVT-J". */
export const productName = (label = '') => label.toUpperCase().replaceAll('_', '-')
/** What the factory makes, by the codes that inspections keep. */
export const products = async (): Promise<Option[]> =>
  ownFactory()
    ? (await dictionary(`factory_${ownFactory()}`, 'dictCode')).map(each => ({
        ...each,
        label: productName(each.label),
      }))
    : []

// --- The same as a record names them by their codes. What can't be looked up stays a code, without a word.

type Entry = Partial<Record<string, Id>>
async function entryFor(list: string, codeKey: string, nameKey: string, code: unknown) {
  const entries = await cached(getListQuietly<Entry>, list).catch(() => [])
  return entries.find(entry => isSame(entry[codeKey], code))?.[nameKey]?.toString()
}
export const wordFor = (type: string, code: unknown, by: 'dictValue' | 'dictCode' = 'dictValue') =>
  entryFor(path`system/dict/data/type/${type}`, by, 'dictLabel', code)
export const inspectorOf = (factoryId: Id, id: unknown) =>
  entryFor(path`datamanager/materialinspection/inspectors/${factoryId}`, 'userId', 'nickName', id)
