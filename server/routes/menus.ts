/*
 * Shows a person the menu catalogue and changes the menu choices in that person's own record.
 */
import { refuse, route } from '../http'
import { catalogueFor } from '../menus'
import { users } from '../people'

route('GET', 'datamanager/menu/list', ({ user }) => ({ data: catalogueFor(user) }))

route('POST', 'datamanager/menu', ({ user, body }) => {
  const menu = catalogueFor(user).find(({ menuId }) => menuId === Number(body.menuId)) ?? refuse('菜单不存在')
  // An entry that already has a `userMenuId` ends the request without an error, and `menuIds`
  // stays as it is.
  if (menu.userMenuId) return
  if (menu.auditFlag) refuse('该功能需要审批后开通')
  users.change(user.id, { menuIds: [...user.menuIds, menu.menuId] })
})

route('DELETE', 'datamanager/menu/:id', ({ user, params }) => {
  // The id in the address is text, so the ids are compared as text.
  users.change(user.id, { menuIds: user.menuIds.filter(id => String(id) !== params.id) })
})

// Asked for like a question, though it changes the person's record.
route('GET', 'system/user/updateUserMenuDisplay', ({ user, query }) => {
  users.change(user.id, { menuDisplayType: query.type === '1' ? 1 : 0 })
})
