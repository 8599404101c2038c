import { refuse, route } from '../http'
import { offeredTo } from '../menus'
import { users } from '../people'

route('GET', 'datamanager/menu/list', ({ user }) => ({ data: offeredTo(user) }))

route('POST', 'datamanager/menu', ({ user, body }) => {
  const menu =
    offeredTo(user).find(({ menuId }) => menuId === Number(body.menuId)) ?? refuse('没有该功能的权限')
  if (!menu.userMenuId) users.change(user.id, { menuIds: [...user.menuIds, menu.menuId] })
})

route('DELETE', 'datamanager/menu/:id', ({ user, params }) => {
  users.change(user.id, { menuIds: user.menuIds.filter(id => String(id) !== params.id) })
})

route('GET', 'system/user/updateUserMenuDisplay', ({ user, query }) => {
  users.change(user.id, { menuDisplayType: query.type === '1' ? 1 : 0 })
})
