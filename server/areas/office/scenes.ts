import type { Fields } from '../../http'
import { table, type Row } from '../../store'

/** When which messages go to whom, and in which words. */
interface Scene extends Row {
  sceneName: string
  sceneCode: string
  description: string
  triggerType: string
  /** Keys as a list, or as one text joined by ",": older scenes have texts. */
  receiverTypelist: string[] | string
  specialReceiverUserIds: string[] | string
  msgTypeList: string[]
  templateList: Fields[]
}

export const scenes = table<Scene>('scenes')

const choices = (names: string[]) => names.map((value, index) => ({ key: String(index + 1), value }))

export const messageTypes = choices(['短信', 'WebSocket', 'App推送', '企业微信', '邮箱'])
export const receiverTypes = choices(['指定人员', '申请人', '审批人', '企业微信群'])
