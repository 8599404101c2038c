import { mainClient, type Data, type Rows } from '@/common/request'

/** The words of one message type. */
export interface SceneTemplate {
  msgType: string
  smsCode?: string
  titleTemplate?: string
  msgTemplate?: string
  urlTemplate?: string
}

/** When which messages go to whom, and in which words. */
export interface MessageScene {
  id: number | string
  sceneName: string
  sceneCode: string
  description: string
  /** "1" at once, "2" at a set time, "3" periodically. */
  triggerType: string
  /** Keys; older scenes keep them as one text joined by ",". */
  receiverTypelist: string[] | string
  msgTypeList: string[]
  templateList: SceneTemplate[]
  specialReceiverUserIds: string[] | string
}

interface SceneUser {
  id: number
  userName?: string
  name?: string
  dept?: { deptName?: string }
}
type Names = Data<{ key: number | string; value: string }[]>

export const scenelistAll = (page: { pageNum: number; pageSize: number }) =>
  mainClient.get<Rows<MessageScene>>('datamanager/scene/listAll', {
    orderByColumn: 'id',
    isAsc: 'desc',
    ...page,
  })
export const deleteScene = (id: number | string) => mainClient.del(`datamanager/scene/${id}`)
export const addScene = (scene: Omit<MessageScene, 'id'>) => mainClient.postJson('datamanager/scene', scene)
export const updateScene = (scene: MessageScene) => mainClient.putJson('datamanager/scene', scene)
export const msgTypeList = () => mainClient.get<Names>('datamanager/scene/msgType/list')
export const receiverTypeList = () => mainClient.get<Names>('datamanager/scene/receiverType/list')
export const getUserList = () =>
  mainClient.get<Rows<SceneUser>>('system/user/getIdNameList', { pageNum: 1, pageSize: 1000000000 })
