/*
 * Answers searches for staff: by keyword, by exact name, by sales area, and as an address book
 * grouped by letter. Each handler starts from `staff()` or `withPost()` and copies only the fields
 * its screen needs, often under other names.
 */
import { page, route } from '../http'
import { staff, withPost, type User } from '../people'

/**
 * An absent text becomes empty, and every string includes the empty one, so a search without a
 * keyword finds everybody.
 */
const matches = (user: User, text = '') => user.nickName.includes(text) || user.phonenumber.includes(text)

route('GET', 'system/user/getUserByKeyword', ({ query }) => ({
  data: staff()
    .filter(user => matches(user, query.keyword))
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

// Several people can share a name, so this gives a list. Only the first post is used; its fields
// are spread last and would replace fields of the same name.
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
  // Without `salesArea` all managers are kept. The salespeople are then narrowed to those whose
  // `bossId` is one of these managers.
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
  const people = staff().filter(user => matches(user, query.searchStr))
  // The letters come from the people found, so no group is empty.
  const letters = [...new Set(people.map(user => user.letter))].sort()
  return {
    data: letters.map(letter => ({
      letter,
      list: people
        .filter(user => user.letter === letter)
        .map(({ nickName, phonenumber }) => ({ nickName, phonenumber }))
        .sort((a, b) => a.nickName.localeCompare(b.nickName, 'zh')),
    })),
  }
})

route('GET', 'datamanager/employee/getEmployeeList', ({ query }) =>
  page(
    staff().map(({ userId, nickName }) => ({ id: userId, name: nickName })),
    query,
  ),
)
