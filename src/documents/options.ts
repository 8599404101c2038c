import { mainClient, type Envelope, type Fields } from '@/common/request'
import type { Option } from '@/components/filterFields'

export type { Option }

export interface OptionSource<Values = object> {
  /** The field that the options depend on: without a value there are none, and a new value asks anew. */
  dependsOn?: keyof Values & string
  load: (values: Values) => Promise<Option[]>
}

/** Options from a server list, named by two of its fields; {field} in the path is that field's value. */
export function optionsFrom<Values extends object = object>(
  path: string,
  valueKey: string,
  labelKey: string,
  only?: (number | string)[],
): OptionSource<Values> {
  const dependsOn = /\{(\w+)\}/.exec(path)?.[1] as (keyof Values & string) | undefined
  return {
    dependsOn,
    async load(values) {
      const address = dependsOn
        ? path.replace(`{${dependsOn}}`, encodeURIComponent(String(values[dependsOn])))
        : path
      const rows = await loadRows(address)
      return rows
        .map(row => ({ value: row[valueKey] as Option['value'], label: String(row[labelKey] ?? '') }))
        .filter(option => !only?.length || only.includes(option.value))
    },
  }
}

/** Some lists come whole, some only page by page: those are asked for once more, with their length. */
async function loadRows(path: string): Promise<Fields[]> {
  type Reply = Envelope & { data?: unknown; rows?: Fields[]; total?: number }
  const whole = await mainClient.get<Reply>(path)
  if (Array.isArray(whole.data)) return whole.data as Fields[]
  const first = await mainClient.get<Reply>(path, { pageNum: 1, pageSize: 10 })
  const all = await mainClient.get<Reply>(path, { pageNum: 1, pageSize: first.total || 10 })
  return all.rows ?? (Array.isArray(all.data) ? (all.data as Fields[]) : [])
}

export const companyOptions = optionsFrom('system/dept/getCompanyList', 'deptId', 'deptName')

/** The companies once more, as the tree that their departments hang on. */
export const treeOptions = optionsFrom('system/user/deptTree', 'id', 'label')

/** The departments of the company that another field holds. */
export const departmentOptions = <Values extends object>(
  companyKey: keyof Values & string,
): OptionSource<Values> => ({
  dependsOn: companyKey,
  async load(values) {
    const companies = await loadRows('system/user/deptTree')
    const chosen = companies.find(({ id }) => String(id) === String(values[companyKey]))
    const departments = (chosen?.children ?? []) as { id: number; label: string }[]
    return departments.map(({ id, label }) => ({ value: id, label }))
  },
})
