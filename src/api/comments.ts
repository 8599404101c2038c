import { getList, send, sendForm } from './requests'

/** What leaders and colleagues say about a report, under `visitorId`; each kind of report has its `reportType`. */
export interface CommentSubject {
  visitorId: number | string
  reportType?: number
}

/** 0 a man, 1 a woman. */
export type Sex = number | string

export interface Comment {
  id: number
  commentUser: string
  fromNameSex?: Sex
  commentContent: string
  createTime: string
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
const kind = { businessType: 'visit' }

export async function getComments(subject: CommentSubject): Promise<Comment[]> {
  const all = await getList<Comment>(`${path}/list`, { ...kind, ...subject, pageNum: 1, pageSize: 1000 })
  return all.map(comment => ({ ...comment, subComments: comment.subComments ?? [] }))
}
/** An opinion, a like, or an answer to whoever is named. */
export const addComment = (
  subject: CommentSubject,
  comment: { commentContent: string; commentType: 1 | 2; partnerId?: number; toNickName?: string },
) => send<unknown>(`POST ${path}`, { ...kind, ...subject, ...comment })
export const removeComment = (id: number | string) => sendForm(`DELETE ${path}/removeById`, { id })
