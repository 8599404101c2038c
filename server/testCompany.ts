import { api, authenticateWith, type Fields } from './http'
import { addPerson, byNickName } from './people'
import { openStore } from './store'

export interface Answer<Data = Fields> extends Fields {
  code: number
  msg: string
  token: string
  data: Data
  rows: Fields[]
  total: number
}

const people = [
  ['林晓', '行政专员', '综合管理部'],
  ['周明', '部门经理', '综合管理部'],
  ['陈静', '人事经理', '人力资源部'],
  ['赵磊', '总经理', '总经办'],
  ['赵磊磊', '工程师', '总经办'],
  ['孙悦', '财务主管', '财务部'],
]

/** Starts with a few people and no documents. In requests a person's name works as the token. */
export function openCompany(): void {
  authenticateWith(token => byNickName(decodeURIComponent(token)))
  openStore()
  for (const [nickName = '', post, department = ''] of people) {
    addPerson({ nickName, post, department, phonenumber: '', letter: '' })
  }
}

/** Sends a request such as "POST some/path". In `openCompany` the token is a person's name. */
export async function ask<Data = Fields>(
  token: string,
  request: string,
  sent: Fields | FormData = {},
): Promise<Answer<Data>> {
  const [method = '', path = ''] = request.split(' ')
  const query = method === 'GET' ? `?${new URLSearchParams(sent as Record<string, string>)}` : ''
  const isForm = sent instanceof FormData
  const reply = await api.request(`/${path}${query}`, {
    method,
    headers: {
      authorization: `Bearer ${encodeURIComponent(token)}`,
      'x-whole-reply': '',
      ...(!isForm && { 'content-type': 'application/json' }),
    },
    body: method === 'GET' ? undefined : isForm ? sent : JSON.stringify(sent),
  })
  return (await reply.json()) as Answer<Data>
}
