/*
 * Answers the lookups that fill choices in forms: dictionaries, regions, factories, companies,
 * posts and projects. The handlers only read data imported from other modules and reshape it to
 * the field names that a screen expects.
 */
import { companies, factories, posts, programs } from '../company'
import { dictionary } from '../dictionaries'
import { page, route } from '../http'
import { regions } from '../regions'

route('GET', 'system/dict/data/type/:type', ({ params }) => ({ data: dictionary(params.type ?? '') }))
route('GET', 'system/region/list', () => ({ data: regions }))
route('GET', 'datamanager/factory/list', ({ query }) => page(factories, query))
// Unlike the list above, this one isn't paged, and it repeats the name as `shortName`.
route('GET', 'datamanager/factory/getAllList', () => ({
  data: factories.map(factory => ({ ...factory, shortName: factory.name })),
}))

// Companies and departments. Each screen expects other field names.

const companyNames = companies.map(({ id, name }) => ({ id, name }))
route('GET', 'system/dept/getCompanyNameList', () => ({ data: companyNames }))
route('GET', 'datamanager/seal/company', () => ({ data: companyNames }))
route('GET', 'system/dept/getCompanyList', () => ({
  data: companies.map(({ id, name }) => ({ deptId: id, deptName: name })),
}))
// The tree has two levels: companies, and below each its departments. Both use `label` for the
// name.
route('GET', 'system/user/deptTree', () => ({
  data: companies.map(({ id, name, departments }) => ({
    id,
    label: name,
    children: departments.map(department => ({ id: department.id, label: department.name })),
  })),
}))
route('GET', 'system/post/optionselect', () => ({ data: posts }))

// Projects that forms offer as choices.

route('GET', 'datamanager/program/allList', () => ({ data: programs }))
// Here `programName` is renamed to `name`, and all other fields are left out.
route('GET', 'datamanager/program/orderProgramList', () => ({
  data: programs.map(({ id, programName }) => ({ id, name: programName })),
}))
route('GET', 'datamanager/nonSaleOrder/getProgram', () => ({ data: programs }))
