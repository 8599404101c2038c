/*
 * Keeps remarks on reports in one table and serves them as a tree of two levels. Posting files a
 * row under a subject key; listing builds the same key to find the rows, then puts each answer
 * under the opinion whose id it carries. Rows hold the writer's id, which supplies the name when
 * listing and the permission when deleting.
 */
import { now } from '../clock'
import { refuse, route } from '../http'
import { users } from '../people'
import { table, type Row } from '../store'

/** An opinion on a report, an answer to an opinion, or a like. */
interface Comment extends Row {
  /** The kind of report and its id, such as "visit:1200". */
  subject: string
  userId: number
  content: string
  /** 2: a like. */
  commentType: number
  /** The opinion that this comment answers. */
  partnerId?: number
  toName?: string
  createTime: string
}
export const comments = table<Comment>('comments')

/**
 * Without a `reportType` the kind is "visit". `String` lets a number in a body and text in a query
 * give the same key: 1200 and "1200" both become "visit:1200".
 */
const subjectOf = ({ visitorId, reportType }: { visitorId?: unknown; reportType?: unknown }) =>
  `${String(reportType ?? 'visit')}:${String(visitorId)}`
const nameOf = ({ userId }: Comment) => users.get(userId)?.nickName ?? ''
const sexOf = ({ userId }: Comment) => users.get(userId)?.sex ?? 0

route('GET', 'datamanager/visitorComment/list', ({ query }) => {
  const reportComments = comments.filter(({ subject }) => subject === subjectOf(query))
  const data = reportComments
    .filter(({ partnerId }) => !partnerId)
    .map(comment => ({
      id: comment.id,
      commentUser: nameOf(comment),
      fromNameSex: sexOf(comment),
      commentContent: comment.content,
      commentType: comment.commentType,
      createTime: comment.createTime,
      commentTime: comment.createTime,
      subComments: reportComments
        .filter(({ partnerId }) => partnerId === comment.id)
        .map(reply => ({
          id: reply.id,
          fromName: nameOf(reply),
          fromNameSex: sexOf(reply),
          toName: reply.toName,
          content: reply.content,
          createTime: reply.createTime,
        })),
    }))
  // Answers don't count in `total`: one opinion with three answers gives 1.
  return { data, rows: data, total: data.length }
})

route('POST', 'datamanager/visitorComment', ({ user, body }) => {
  const { commentContent, commentType = 1, partnerId, toNickName } = body
  // Likes pass through this check too, so they also need text that isn't blank.
  if (!String(commentContent ?? '').trim()) refuse('请输入意见')
  // A missing `partnerId` turns into NaN and then undefined, which puts the row at the top level
  // of the list.
  const { id } = comments.add({
    subject: subjectOf(body),
    userId: user.id,
    content: String(commentContent),
    commentType: Number(commentType),
    partnerId: Number(partnerId) || undefined,
    toName: toNickName ? String(toNickName) : undefined,
    createTime: now(),
  })
  return { data: id }
})

route('DELETE', 'datamanager/visitorComment/removeById', ({ user, body, query }) => {
  const comment = comments.get(body.id ?? query.id) ?? refuse('意见不存在')
  if (comment.userId !== user.id) refuse('只能删除自己的意见')
  comments.remove(comment.id)
})
