import type { Fields } from '../../http'
import { table, type Row } from '../../store'

/** A rule for messages: when they are sent, to whom, and with which text. */
interface Scene extends Row {
  sceneName: string
  sceneCode: string
  description: string
  triggerType: string
  /** Keys of receivers. Older scenes have them as a text, joined by ",". */
  receiverTypelist: string[] | string
  specialReceiverUserIds: string[] | string
  msgTypeList: string[]
  templateList: Fields[]
}

export const scenes = table<Scene>('scenes')

const choices = (names: string[]) => names.map((value, index) => ({ key: String(index + 1), value }))

export const messageTypes = choices(['短信', 'WebSocket', 'App推送', '企业微信', '邮箱'])
export const receiverTypes = choices(['指定人员', '申请人', '审批人', '企业微信群'])
