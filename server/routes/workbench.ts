import { version } from '../../package.json'
import { page, refuse, route } from '../http'
import { catalogueFor } from '../menus'
import { users } from '../people'

route('GET', 'datamanager/menu/list', ({ user }) => ({ data: catalogueFor(user) }))

route('POST', 'datamanager/menu', ({ user, body }) => {
  const menu = catalogueFor(user).find(({ menuId }) => menuId === Number(body.menuId)) ?? refuse('菜单不存在')
  if (menu.userMenuId) return
  if (menu.auditFlag) refuse('该功能需要审批后开通')
  users.change(user.id, { menuIds: [...user.menuIds, menu.menuId] })
})

route('DELETE', 'datamanager/menu/:id', ({ user, params }) => {
  users.change(user.id, { menuIds: user.menuIds.filter(id => String(id) !== params.id) })
})

// This request changes the person's record, though its method is GET.
route('GET', 'system/user/updateUserMenuDisplay', ({ user, query }) => {
  users.change(user.id, { menuDisplayType: query.type === '1' ? 1 : 0 })
})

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

/** The newest version of the app. The setting APP_VERSION replaces it, to try the notice about an update. */
route('GET', 'datamanager/version/getVersion', () => ({
  data: {
    versionCode: process.env.APP_VERSION ?? version,
    content: '<p>列表打开更快，填写到一半的单据不再丢失</p>',
  },
}))
