import { refuse, route } from '../http'
import { menusOf } from '../menus'
import { addPerson, byPhone, permissionsOf, rolesOf, users, type User } from '../people'
import { checkCode, endSession, sendCode, startSession } from '../sessions'

const startedSession = (user: User) => ({
  token: startSession(user),
  user: viewUser(user),
  menus: menusOf(user),
})

/** Makes the reply for a person. Tiles and permissions have their own fields beside it. */
const viewUser = (user: User) => ({
  ...user,
  roles: rolesOf(user),
  menuIds: undefined,
  cid: undefined,
})

route(
  'GET',
  'app/login/getPhoneCaptcha',
  ({ query }) => {
    const phone = query.telPhone ?? ''
    if (!/^1\d{10}$/.test(phone)) refuse('请输入正确的手机号!')
    if (query.checkingType === '1' && !byPhone(phone)) refuse('用户未注册，请联系管理员', 502)
    sendCode(phone)
  },
  { open: true },
)

route(
  'POST',
  'app/login',
  ({ body }) => {
    const phone = String(body.phoneNumber)
    // 1: the phone's network operator has confirmed the number.
    if (Number(body.checkingType) !== 1) checkCode(phone, String(body.code))
    const user = byPhone(phone) ?? refuse('用户未注册，请联系管理员', 502)
    if (user.status === 1) refuse('您的账户已被禁用')
    return startedSession(user)
  },
  { open: true },
)

route(
  'POST',
  'app/login/register',
  ({ body }) => {
    const phone = String(body.phoneNumber)
    checkCode(phone, String(body.code))
    if (byPhone(phone)) refuse('该手机号已注册，请直接登录')
    const nickName = `用户${phone}` // the person's real name comes later, with the identity papers
    return startedSession(
      addPerson({ nickName, phonenumber: phone, letter: 'Y', department: '车队', userType: '02' }),
    )
  },
  { open: true },
)

route('POST', 'logout', ({ token }) => endSession(token))

// Disabled accounts get an answer too: it says that the account is disabled, and the app explains this.
route(
  'GET',
  'app/sysUser/getUserInfo',
  ({ user }) => ({
    user: viewUser(user),
    isCertified: user.isCertified,
    menus: menusOf(user),
    permissions: permissionsOf(user),
  }),
  { disabled: true },
)

route('PUT', 'app/sysUser/setCid', ({ user, body }) => void users.change(user.id, { cid: String(body.cid) }))
route('PUT', 'app/sysUser/setCidNull', ({ user }) => void users.change(user.id, { cid: undefined }))
