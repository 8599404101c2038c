import { companies, factories, posts } from '../company'
import { dictionary } from '../dictionaries'
import { page, route } from '../http'
import { staff, withPost, type User } from '../people'
import { regions } from '../regions'

route('GET', 'system/dict/data/type/:type', ({ params }) => ({ data: dictionary(params.type) }))
route('GET', 'system/region/list', () => ({ data: regions }))
route('GET', 'datamanager/factory/list', ({ query }) => page(factories, query))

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

// The people

const holds = (user: User, text = '') => user.nickName.includes(text) || user.phonenumber.includes(text)

route('GET', 'system/user/getUserByKeyword', ({ query }) => ({
  data: staff()
    .filter(user => holds(user, query.keyword))
    .map(({ userId, nickName, deptName }) => ({ userId, nickName, deptName })),
}))

route('GET', 'system/user/getIdNameList', ({ query }) =>
  page(
    staff().map(({ userId, nickName, deptName }) => ({
      id: userId,
      name: nickName,
      nickName,
      userName: nickName,
      dept: { deptName },
    })),
    query,
  ),
)

route('GET', 'datamanager/employee/listByUserName/:name', ({ params }) => {
  const rows = staff()
    .filter(user => user.nickName === params.name)
    .map(({ userId, nickName, deptId, deptName, postList: [post] }) => ({
      id: userId,
      name: nickName,
      deptId,
      deptName,
      ...post,
    }))
  return { rows, total: rows.length }
})

route('GET', 'system/user/getSalesUserList', ({ query }) => {
  const managers = withPost('销售经理').filter(user => !query.salesArea || user.salesArea === query.salesArea)
  const sales = withPost('销售专员').filter(user => managers.some(({ userId }) => userId === user.bossId))
  return {
    data: {
      salesmanager: managers.map(({ userId, nickName, salesArea }) => ({ userId, nickName, salesArea })),
      sales: sales.map(({ userId, nickName, bossId }) => ({ userId, nickName, bossId })),
    },
  }
})

route('GET', 'app/addressBook/list', ({ query }) => {
  const found = staff().filter(user => holds(user, query.searchStr))
  const letters = [...new Set(found.map(user => user.letter))].sort()
  return {
    data: letters.map(letter => ({
      letter,
      list: found
        .filter(user => user.letter === letter)
        .map(({ nickName, phonenumber }) => ({ nickName, phonenumber }))
        .sort((one, other) => one.nickName.localeCompare(other.nickName, 'zh')),
    })),
  }
})

// What the workbench shows

route('GET', 'app/login/carouselImageList', ({ query }) =>
  page(
    [
      { id: 1, noticeType: '1', imageFileStorage: { url: '/banner.svg' }, linkAddress: '' },
      { id: 2, noticeType: '2', titleText: '本月报销请于25日前提交，逾期计入下月' },
      { id: 3, noticeType: '2', titleText: '安全生产月：各工厂请完成安全学习' },
    ],
    query,
  ),
)

/** Every market offers the same version; the setting APP_VERSION announces another one. */
route('GET', 'datamanager/version/getVersion', () => ({
  data: {
    versionCode: process.env.APP_VERSION ?? '1.6.5',
    content: '<p>列表打开更快，填写到一半的单据不再丢失</p>',
  },
}))
