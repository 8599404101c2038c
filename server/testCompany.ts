import { api, authenticateWith, type Fields } from './http'
import { byNickName, users, type User } from './people'
import { openStore } from './store'

export type Answer = Fields & { code: number; msg: string; data: never; rows: Fields[]; total: number }

authenticateWith(token => byNickName(decodeURIComponent(token)))

const people: [name: string, post: string, department: number][] = [
  ['林晓', '行政专员', 111],
  ['周明', '部门经理', 111],
  ['陈静', '人事经理', 112],
  ['赵磊', '总经理', 110],
  ['赵磊磊', '工程师', 110],
  ['孙悦', '财务主管', 113],
]

/** An empty company of a few people, for one test. */
export function openCompany(): void {
  openStore()
  for (const [nickName, postName, deptId] of people) {
    const person = { nickName, deptId, userType: '00', status: 0, postList: [{ postId: 1, postName }] }
    users.add(person as unknown as User)
  }
}

/** Sends "POST some/path" as this person. */
export async function ask(who: string, request: string, sent: Fields = {}): Promise<Answer> {
  const [method, path] = request.split(' ')
  const query = method === 'GET' ? `?${new URLSearchParams(sent as Record<string, string>)}` : ''
  const reply = await api.request(`/${path}${query}`, {
    method,
    headers: { authorization: `Bearer ${encodeURIComponent(who)}`, 'content-type': 'application/json' },
    body: method === 'GET' ? undefined : JSON.stringify(sent),
  })
  return (await reply.json()) as Answer
}
