/*
 * Fills the company with sample people in two steps. The main people come from a table with fixed
 * posts; then surnames and given names are combined into further staff, who take the positions in
 * turn. The order matters because salespeople in the second step get a manager from the first.
 */
import { firstMenus } from './menus'
import { addPerson, withPost, type Newcomer, type Role } from './people'

/**
 * Phone, department and post are left out because they have their own places in each row of the
 * table.
 */
type Person = Omit<Newcomer, 'phonenumber' | 'department' | 'post'>

/** The people whom most sample documents are about. */
const mainPeople: [phone: string, department: string, post: string, person: Person][] = [
  ['13800000001', '综合管理部', '行政专员', { nickName: '林晓', sex: 1, letter: 'L' }],
  ['13800000002', '综合管理部', '部门经理', { nickName: '周明', letter: 'Z' }],
  ['13800000003', '人力资源部', '人事经理', { nickName: '陈静', sex: 1, letter: 'C' }],
  ['13800000004', '总经办', '总经理', { nickName: '赵磊', letter: 'Z', work: ['director'] }],
  ['13800000005', '财务部', '财务主管', { nickName: '孙悦', sex: 1, letter: 'S', work: ['finance'] }],
  ['13800000006', '生产部', '厂长', { nickName: '吴刚', letter: 'W', work: ['factory'], vroFactoryId: 201 }],
  ['13800000007', '销售部', '销售总监', { nickName: '郑华', letter: 'Z', work: ['sales'] }],
  ['13800000008', '销售部', '销售经理', { nickName: '王伟', letter: 'W', work: ['sales'], salesArea: 'HD' }],
  [
    '13800000009',
    '销售部',
    '销售经理',
    { nickName: '王伟明', letter: 'W', work: ['sales'], salesArea: 'JD' },
  ],
  ['13800000010', '工程部', '工程师', { nickName: '刘洋', letter: 'L', work: ['engineering'] }],
  [
    '13800000011',
    '车队',
    '司机',
    { nickName: '马强', letter: 'M', userType: '02', work: ['driver'], isCertified: 1 },
  ],
  [
    '13800000012',
    '车队',
    '车主',
    { nickName: '胡远', letter: 'H', userType: '02', work: ['owner'], isCertified: 1 },
  ],
  ['13800000013', '综合管理部', '行政专员', { nickName: '何平', letter: 'H', status: 1 }],
]

/** All others: every surname is combined with every given name. The posts are given out in turn. */
const surnames = {
  B: '白', C: '曹', D: '丁邓', F: '冯', G: '高郭', H: '黄韩', J: '蒋', L: '李罗梁',
  P: '潘', Q: '钱', S: '宋', T: '唐', X: '许徐', Y: '杨叶', Z: '张朱',
} // prettier-ignore
const givenNames: [name: string, sex: 0 | 1][] = [
  ['志远', 0],
  ['雅琴', 1],
  ['建国', 0],
  ['思涵', 1],
  ['文博', 0],
]

/**
 * The names walk through this table by index modulo its length, so adding or moving a row gives
 * nearly everybody another post. The last row has no `work`, which ends as an empty list for
 * `firstMenus`.
 */
const positions: [department: string, post: string, work?: Role[]][] = [
  ['销售部', '销售专员', ['sales']],
  ['工程部', '工程师', ['engineering']],
  ['财务部', '会计', ['finance']],
  ['采购部', '采购专员', ['purchasing']],
  ['研发部', '研发工程师', ['engineering']],
  ['质检部', '质检员', ['factory']],
  ['仓储部', '仓库管理员', ['factory']],
  ['调度部', '调度员', ['logistics']],
  ['综合管理部', '行政专员'],
]

export function addSamplePeople(): void {
  for (const [phonenumber, department, post, person] of mainPeople) {
    addPerson({ phonenumber, department, post, menuIds: firstMenus(person.work ?? []), ...person })
  }
  // This must follow the loop above. Before it there would be no managers to find, and every
  // `bossId` would stay undefined.
  const salesManagers = withPost('销售经理')
  // Each string of surnames is split into its characters, so the two under D share that letter.
  // The 23 surnames and 5 given names make 115 people.
  const names = Object.entries(surnames).flatMap(([letter, group]) =>
    [...group].flatMap(surname =>
      givenNames.map(([givenName, sex]) => ({ letter, nickName: surname + givenName, sex })),
    ),
  )
  // The index sets both post and phone number, so the result is the same on each run. Index 0 is a
  // salesperson under the first manager, index 9 the next salesperson, under the second of two
  // managers (9 % 2 = 1), and index 18 is back at the first.
  names.forEach((name, index) => {
    const [department, post, work] = positions[index % positions.length]!
    addPerson({
      ...name,
      phonenumber: String(13_900_000_001 + index),
      department,
      post,
      work,
      menuIds: firstMenus(work ?? []),
      bossId: post === '销售专员' ? salesManagers[index % salesManagers.length]?.userId : undefined,
    })
  })
}
