/*
 * Translates a message scene between the server's shape and the flat one its form edits, and
 * describes the fields each message type has. `readScene` fills the form, also for a new scene,
 * and `writeScene` turns it back, guided by the ticked types and `templates`.
 */
import type { MessageScene, SceneTemplate } from '@/api/scenes'
import { triggers } from './triggers'

interface TemplateField {
  key: Exclude<keyof SceneTemplate, 'msgType'>
  label: string
  /** Several lines. */
  isLong?: boolean
  max?: number
}

/** A scene as its form holds it: lists as texts joined by ",", each message type's words under its key. */
export interface SceneForm {
  sceneName: string
  sceneCode: string
  description: string
  triggerType: string
  receivers: string
  messageTypes: string
  users: string[]
  templates: Record<string, Partial<Record<TemplateField['key'], string>>>
}

const title: TemplateField = { key: 'titleTemplate', label: '标题' }
/**
 * Copies of this field in `templates` override parts of it: type "1" has another label, and type
 * "4" sets `max` to undefined, which lifts the 500.
 */
const content: TemplateField = { key: 'msgTemplate', label: '内容', isLong: true, max: 500 }
const path: TemplateField = { key: 'urlTemplate', label: '跳转路径' }

/** What is written for each message type. */
export const templates: { key: string; title: string; fields: TemplateField[] }[] = [
  {
    key: '1',
    title: '短信配置',
    fields: [
      { key: 'smsCode', label: '短信代码' },
      { ...content, label: '短信模版' },
    ],
  },
  { key: '2', title: 'WebSocket配置', fields: [title, content, path] },
  { key: '3', title: 'App推送配置', fields: [title, content, path] },
  { key: '4', title: '企业微信配置', fields: [title, { ...content, max: undefined }, path] },
  { key: '5', title: '邮箱配置', fields: [title, content, path] },
]

/**
 * Splitting an empty text gives one empty key, which the filter drops.
 */
export const keysIn = (text: string) => text.split(',').filter(Boolean)
const joined = (keys: string[] | string | undefined) => [keys ?? []].flat().join(',')

/** Messages to the staff's group chat need both its receivers and its message type. */
const groupChat = '4'
/**
 * Gives `other` the group chat if `keys` has it, and takes it away if not: `alike('1,4', '2')` is
 * "2,4", `alike('1', '2,4')` is "2". Other keys in `other` stay.
 */
export function alike(keys: string, other: string): string {
  const rest = keysIn(other).filter(key => key !== groupChat)
  if (!keysIn(keys).includes(groupChat)) return joined(rest)
  return keysIn(other).includes(groupChat) ? other : joined([...rest, groupChat])
}

/**
 * Without a scene the form starts blank. A trigger type that `triggers` doesn't list becomes "1",
 * as for a new scene.
 */
export function readScene(scene?: MessageScene): SceneForm {
  const stored = scene?.templateList ?? []
  return {
    sceneName: scene?.sceneName ?? '',
    sceneCode: scene?.sceneCode ?? '',
    description: scene?.description ?? '',
    triggerType: scene && String(scene.triggerType) in triggers ? String(scene.triggerType) : '1',
    receivers: joined(scene?.receiverTypelist),
    messageTypes: joined(stored.map(({ msgType }) => msgType)),
    users: keysIn(joined(scene?.specialReceiverUserIds)),
    templates: Object.fromEntries(stored.map(({ msgType, ...words }) => [msgType, words])),
  }
}

/** Only the words of ticked message types are sent. */
export function writeScene(form: SceneForm): Omit<MessageScene, 'id'> {
  const { sceneName, sceneCode, description, triggerType, receivers, messageTypes, users } = form
  const msgTypeList = keysIn(messageTypes)
  return {
    sceneName,
    sceneCode,
    description,
    triggerType,
    receiverTypelist: keysIn(receivers),
    msgTypeList,
    templateList: msgTypeList.map(msgType => {
      const fields = templates.find(({ key }) => key === msgType)?.fields ?? []
      // Only fields listed for the type are written, and an unfilled one as an empty text: type
      // "1" with just `smsCode` also sends `msgTemplate: ''`. A type that `templates` lacks sends
      // its `msgType` alone.
      const words = fields.map(({ key }) => [key, form.templates[msgType]?.[key] ?? ''])
      return { msgType, ...Object.fromEntries(words) }
    }),
    specialReceiverUserIds: users,
  }
}
