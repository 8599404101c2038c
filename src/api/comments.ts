import { idNumber } from '@/common/options'
import { getList, send, sendForm } from './requests'

/** The report that comments belong to. `visitorId` is its id; reports of engineers also have a `reportType`. */
export interface CommentSubject {
  visitorId: number | string
  reportType?: number
}

/** 0 a man, 1 a woman. */
export type Sex = number | string

export interface Comment {
  /** Older comments have no id, and no time of day. */
  id?: number
  commentUser: string
  fromNameSex?: Sex
  commentContent: string
  createTime?: string
  commentTime?: string
  /** 1 an opinion, 2 a like. */
  commentType?: number | string
  subComments: Reply[]
}
export interface Reply {
  id: number
  fromName: string
  fromNameSex?: Sex
  toName?: string
  content: string
  createTime: string
}

const path = 'datamanager/visitorComment'
const fieldsOf = ({ visitorId, reportType }: CommentSubject) => ({
  ...(reportType && { businessType: 'visit', reportType }),
  visitorId: idNumber(visitorId),
})

export async function getComments(subject: CommentSubject): Promise<Comment[]> {
  const query = { ...fieldsOf(subject), pageNum: 1, pageSize: 1000 }
  const all = await getList<Comment>(`${path}/list`, query)
  return all.map(comment => ({ ...comment, subComments: comment.subComments ?? [] }))
}

/** The comment that a new one answers: its id and its author's name. */
export interface Answered {
  id: number
  name: string
}
/** Adds an opinion, or an answer to another comment. */
export function addComment(subject: CommentSubject, commentContent: string, answered?: Answered) {
  const target = { partnerId: answered?.id ?? null, toNickName: answered?.name ?? null }
  return send(`POST ${path}`, {
    ...fieldsOf(subject),
    commentContent,
    ...(subject.reportType ? { commentType: '1', ...target } : answered && target),
  })
}
/** Adds a like, and answers the id by which it can be removed. */
export const addLike = (subject: CommentSubject) =>
  send<number>(`POST ${path}`, { ...fieldsOf(subject), commentContent: '同意', commentType: 2 })
export const removeComment = (id: number | string) => sendForm(`DELETE ${path}/removeById`, { id })
