/*
 * Handles invitations from vehicle owners to drivers, and the messages and rewards that users
 * read. An invitation starts unanswered, the invited driver accepts or declines it once, and the
 * owner may delete it at any point; tellUser informs the other side of invitations and answers.
 * The message lists combine stored notices with ones worked out from the user's waybills at each
 * request.
 */
import { now } from '../../clock'
import { page, refuse, route } from '../../http'
import type { Delivery } from '../../ledger/tables'
import { byPhone, users } from '../../people'
import { latestFirst } from '../../store'
import { invitations, nameOf, notices, rewards, tellUser, type Invitation } from './tables'
import { waybillsOf } from './waybills'

// Vehicle owners invite drivers. All of them get messages and rewards.

const displayName = (userId: number) => nameOf(userId) || users.get(userId)?.nickName || ''
/**
 * The two user ids are replaced by names and the driver's phone number, so the client doesn't
 * receive them.
 */
const viewInvitation = ({ ownerId, driverId, ...invitation }: Invitation) => ({
  ...invitation,
  driverName: displayName(driverId),
  driverPhonenumber: users.get(driverId)?.phonenumber,
  carownerName: displayName(ownerId),
})

route('GET', 'trans/carownerDriver/list', ({ user, query }) => {
  const rows = invitations.filter(({ ownerId }) => ownerId === user.id).sort(latestFirst('createTime'))
  return page(rows, query, viewInvitation)
})
route('GET', 'trans/carownerDriver/:id{[0-9]+}', ({ user, params }) => {
  const invitation = invitations.get(params.id)
  // An invitation is visible to its two sides only. Others get the same refusal as for one that
  // doesn't exist.
  const mayRead = invitation && [invitation.ownerId, invitation.driverId].includes(user.id)
  return { data: viewInvitation(mayRead ? invitation : refuse('邀请不存在或已撤回')) }
})
route('POST', 'trans/carownerDriver', ({ user, body }) => {
  const driver = byPhone(String(body.driverPhonenumber))
  // An unknown phone number fails here too, since driver is then undefined.
  if (driver?.userType !== '02') refuse('该手机号未在平台注册，请先让司机注册')
  if (driver.id === user.id) refuse('不能添加自己，完成司机认证后即可接单')
  const former = invitations.find(({ ownerId, driverId }) => ownerId === user.id && driverId === driver.id)
  // driverAgree is 0 while open, 1 after acceptance and 2 after refusal. Only a refused driver can
  // be invited again; the old record then makes way for a new one, so this route keeps one
  // invitation per pair.
  if (former && former.driverAgree !== 2)
    refuse(former.driverAgree ? '该司机已添加' : '已邀请该司机，请等待确认')
  if (former) invitations.remove(former.id)
  const { id } = invitations.add({
    ownerId: user.id,
    driverId: driver.id,
    driverAgree: 0,
    createTime: now(),
  })
  tellUser(driver.id, '车主邀请', `${displayName(user.id)}邀请您成为他的司机，点击查看`, { invitation: id })
})
route('PUT', 'trans/carownerDriver/reviewApplication', ({ user, body }) => {
  const invitation = invitations.get(body.id)
  if (invitation?.driverId !== user.id) refuse('邀请不存在或已撤回')
  // An answer is final: both 1 and 2 are truthy, and only 0 gets past this line.
  if (invitation.driverAgree) refuse('您已答复过该邀请')
  const driverAgree = Number(body.driverAgree)
  if (driverAgree !== 1 && driverAgree !== 2) refuse('请选择同意或拒绝')
  invitations.change(invitation.id, { driverAgree: driverAgree as 1 | 2 })
  tellUser(
    invitation.ownerId,
    '司机答复',
    `${displayName(user.id)}已${driverAgree === 1 ? '同意' : '拒绝'}您的邀请`,
  )
})
route('DELETE', 'trans/carownerDriver/:id{[0-9]+}', ({ user, params }) => {
  if (invitations.get(params.id)?.ownerId !== user.id) refuse('司机不存在')
  invitations.remove(params.id)
})

// --- Messages and rewards

for (const [path, feed] of [
  ['getNotice', 'notice'],
  ['getEventNews', 'activity'],
  ['getSystemBulletin', 'system'],
] as const) {
  route('GET', `trans/message/${path}`, ({ user, query }) => {
    // A notice without a userId is for everybody.
    const storedNotices = notices
      .filter(notice => notice.feed === feed && (!notice.userId || notice.userId === user.id))
      .map(({ id, userId, feed: _, ...message }) => message)
    // Messages about shipments aren't stored: they are made from the orders.
    const orderNotices = feed === 'notice' ? waybillsOf(user).flatMap(noticesFor) : []
    // Reversed before sorting because the sort is stable: of messages with the same createTime,
    // the one added last comes first.
    const allNotices = [...storedNotices, ...orderNotices].reverse()
    return page(
      allNotices.sort((a, b) => b.createTime.localeCompare(a.createTime)),
      query,
    )
  })
}
function noticesFor({ sendNo, shipTime, sendQuantity, confirmTime, confirmQuantity }: Delivery) {
  // A stage without a time hasn't happened and yields no message, so a load that is shipped but
  // not confirmed gives one.
  const stages: [time: string | undefined, title: string, content: string][] = [
    [shipTime, '货物已发出', `运单${sendNo}已发货${sendQuantity}吨`],
    [confirmTime, '货物已签收', `运单${sendNo}已签收${confirmQuantity}吨`],
  ]
  return stages.flatMap(([createTime, messageTitle, messageContent]) =>
    createTime ? [{ messageTitle, messageContent, createTime, messageType: 0, jumpParams: '' }] : [],
  )
}

route('GET', 'trans/reward/list', ({ user, query }) =>
  page(rewards.filter(({ userId }) => userId === user.id).sort(latestFirst('createTime')), query),
)
