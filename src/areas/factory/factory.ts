import { dictionary, factories, optionsFrom } from '@/api/lookups'
import { path } from '@/api/requests'
import type { ChoiceField, Filters, Id, Option } from '@/documents/shapes'
import { useSession } from '@/store/session'

// Whoever belongs to a factory works on that one alone; anyone else chooses.

export const ownFactory = (): Id => useSession().userInfo.vroFactoryId ?? ''

/** Above a list; who has no choice sees none. */
export const factoryTabs: ChoiceField<Filters> = {
  key: 'factoryId',
  kind: 'radio',
  options: () => (ownFactory() ? [{ value: ownFactory(), label: '' }] : factories()),
}
/** The one that a list is about before a tab was tapped: the first. */
export const factoryOf = async (chosen?: Id): Promise<Id> =>
  ownFactory() || chosen || ((await factories())[0]?.value ?? '')

/** In a form. */
export const factoryField = {
  key: 'factoryId',
  label: '工厂',
  kind: 'choice',
  required: '请选择工厂',
  when: () => !ownFactory(),
  options: async () => (await factories()).map((option, place) => ({ ...option, preset: !place })),
} as const

// --- Its people and products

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

export const nameIn = (options: Option[], id: unknown) =>
  options.find(({ value }) => String(value) === String(id))?.label
