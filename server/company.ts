// The company's structure. It hardly ever changes, so it stands in the code and not in the store.

export interface Department {
  /**
   * Documents store these ids in fields such as signId and deptId and look the name up for each
   * reply, so an entry must keep its id. Ids are also unique across companies and departments.
   */
  id: number
  name: string
}
interface Company extends Department {
  departments: Department[]
}

/**
 * Department names must differ across all companies, because departmentNamed returns the first
 * match.
 */
export const companies: Company[] = [
  {
    id: 101,
    name: 'Veltora环保科技有限公司',
    departments: [
      { id: 110, name: '总经办' },
      { id: 111, name: '综合管理部' },
      { id: 112, name: '人力资源部' },
      { id: 113, name: '财务部' },
      { id: 114, name: '销售部' },
      { id: 115, name: '采购部' },
      { id: 116, name: '工程部' },
      { id: 117, name: '研发部' },
    ],
  },
  {
    id: 102,
    name: 'Veltora新材料有限公司',
    departments: [
      { id: 120, name: '生产部' },
      { id: 121, name: '质检部' },
      { id: 122, name: '仓储部' },
    ],
  },
  {
    id: 103,
    name: 'Veltora智运物流有限公司',
    departments: [
      { id: 130, name: '调度部' },
      { id: 131, name: '车队' },
    ],
  },
]

/**
 * The id is the place in the list: 总经理 is 1 and 销售总监 is 7. Adding a post anywhere but at the end
 * shifts the ids after it. The sales code finds its staff by the exact names.
 */
export const posts = [
  '总经理',
  '部门经理',
  '行政专员',
  '人事经理',
  '财务主管',
  '会计',
  '销售总监',
  '销售经理',
  '采购专员',
  '销售专员',
  '工程师',
  '研发工程师',
  '厂长',
  '质检员',
  '仓库管理员',
  '调度员',
  '司机',
  '车主',
].map((postName, index) => ({ postId: index + 1, postName }))

/**
 * The ids also form dictionary names, such as factory_201.
 */
export const factories = [
  { id: 201, name: '江苏宜兴工厂' },
  { id: 202, name: '河北唐山工厂' },
  { id: 203, name: '四川眉山工厂' },
]

/**
 * Compares as text, so 201 and "201" find the same entry. An unknown id gives undefined.
 */
const nameFinder = (list: Department[]) => (id: unknown) =>
  list.find(entry => String(entry.id) === String(id))?.name
export const companyName = nameFinder(companies)
export const factoryName = nameFinder(factories)

/** Finds a department and its company. */
export function departmentNamed(name: string): { company: Company; department: Department } {
  for (const company of companies) {
    const department = company.departments.find(entry => entry.name === name)
    if (department) return { company, department }
  }
  // Throws instead of returning undefined, so callers can use the result unchecked.
  throw new Error(`No department ${name}`)
}

export function postNamed(name: string) {
  const post = posts.find(({ postName }) => postName === name)
  if (!post) throw new Error(`No post ${name}`)
  return post
}

/** The projects that documents can belong to, with their managers. */
export const programs = [
  ['宜兴工厂改造项目', '刘洋'],
  ['唐山工厂扩建项目', '吴刚'],
  ['眉山污水处理站运维项目', '刘洋'],
  ['城东污水处理厂提标改造项目', '刘洋'],
  ['华北管网水质监测项目', '郑华'],
].map(([programName = '', managerName = ''], index) => ({ id: 301 + index, programName, managerName }))
