import { companies, factories, posts, programs } from '../company'
import { dictionary } from '../dictionaries'
import { page, route } from '../http'
import { regions } from '../regions'

route('GET', 'system/dict/data/type/:type', ({ params }) => ({ data: dictionary(params.type ?? '') }))
route('GET', 'system/region/list', () => ({ data: regions }))
route('GET', 'datamanager/factory/list', ({ query }) => page(factories, query))
route('GET', 'datamanager/factory/getAllList', () => ({
  data: factories.map(factory => ({ ...factory, shortName: factory.name })),
}))

// The company and its departments: each screen has its own names for the same.

const named = companies.map(({ id, name }) => ({ id, name }))
route('GET', 'system/dept/getCompanyNameList', () => ({ data: named }))
route('GET', 'datamanager/seal/company', () => ({ data: named }))
route('GET', 'system/dept/getCompanyList', () => ({
  data: companies.map(({ id, name }) => ({ deptId: id, deptName: name })),
}))
route('GET', 'system/user/deptTree', () => ({
  data: companies.map(({ id, name, departments }) => ({
    id,
    label: name,
    children: departments.map(department => ({ id: department.id, label: department.name })),
  })),
}))
route('GET', 'system/post/optionselect', () => ({ data: posts }))

// What the forms of the documents offer to choose from.

route('GET', 'datamanager/program/allList', () => ({ data: programs }))
route('GET', 'datamanager/program/orderProgramList', () => ({
  data: programs.map(({ id, programName }) => ({ id, name: programName })),
}))
route('GET', 'datamanager/nonSaleOrder/getProgram', () => ({ data: programs }))
