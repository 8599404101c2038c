/*
 * Lists, edits and saves the scenes that decide which messages go to whom. A stored scene becomes
 * a flat Scene through readScene, the form edits that, and writeScene rebuilds the nested shape on
 * saving. Several keys share one text joined by ",", which keysIn and joined take apart and put
 * together. The group chat is both a receiver and a message type, so alike keeps the two texts in
 * step, on reading and on each change of either field.
 */
import { codeOptions, optionsFrom } from '@/api/lookups'
import { getRows, newestFirst, path, send } from '@/api/requests'
import { label, type Codes } from '@/common/codes'
import type { Field, Id, List, Page, Section } from '@/documents/shapes'
import { goBack, open } from '@/host'

/** The words of one message type. */
interface Template {
  msgType: string
  smsCode?: string
  titleTemplate?: string
  msgTemplate?: string
  urlTemplate?: string
}
/** When which messages go to whom, and in which words. */
interface StoredScene {
  id?: Id
  sceneName: string
  sceneCode: string
  description: string
  triggerType: string
  /** Keys; older scenes keep them as one text joined by ",". */
  receiverTypelist: string[] | string
  msgTypeList: string[]
  templateList: Template[]
  specialReceiverUserIds: string[] | string
}
/** A scene as its form holds it: keys as texts joined by ",", the words of message type 3 under "3.msgTemplate". */
export type Scene = Pick<StoredScene, 'id' | 'sceneName' | 'sceneCode' | 'description' | 'triggerType'> & {
  receivers: string
  messageTypes: string
  users: string
  [word: `${string}.${string}`]: string
}

/**
 * Also the list of valid triggers: readScene replaces a code that is not a key here by '1'.
 */
const triggers: Codes = { 1: '实时', 2: '定时任务', 3: '周期任务' }
const scenes = 'datamanager/scene'
/**
 * The query is spread last, so it can override what newestFirst sets. The list, load and
 * newestRecords all go through here.
 */
const request = (query: object) => getRows<StoredScene>(`${scenes}/listAll`, { ...newestFirst, ...query })

/**
 * Dropping empty pieces makes '' give no keys instead of one empty key, and the default covers a
 * new scene whose field is still undefined.
 */
const keysIn = (text = '') => text.split(',').filter(Boolean)
/**
 * Takes either stored shape: ['1', '4'] and '1,4' both give '1,4', and a missing value gives ''.
 */
const joined = (keys: string[] | string | undefined) => [keys ?? []].flat().join(',')

/** Messages to the staff's group chat need both its receivers and its message type. */
const groupChat = '4'
const hasChat = (keys: string) => keysIn(keys).includes(groupChat)
/**
 * Returns other, changed only as far as needed to have the group chat exactly when keys has it.
 * With '1,4' and '2' the result is '2,4'; with '1' and '2,4' it is '2'. When both agree, other
 * comes back untouched, so its order stays.
 */
export function alike(keys: string, other: string): string {
  if (hasChat(keys) === hasChat(other)) return other
  return joined(
    hasChat(keys) ? [...keysIn(other), groupChat] : keysIn(other).filter(key => key !== groupChat),
  )
}

type Word = Exclude<keyof Template, 'msgType'>
/**
 * Which texts writeScene sends for each message type; a type without an entry is sent with its
 * msgType alone. The fields in template must match: a word listed here without a field goes out as
 * it was read, or as ''.
 */
const words: Record<string, Word[]> = {
  1: ['smsCode', 'msgTemplate'],
  2: ['titleTemplate', 'msgTemplate', 'urlTemplate'],
  3: ['titleTemplate', 'msgTemplate', 'urlTemplate'],
  4: ['titleTemplate', 'msgTemplate', 'urlTemplate'],
  5: ['titleTemplate', 'msgTemplate', 'urlTemplate'],
}

/**
 * Prepares a stored scene for the form. Message types come from templateList, not from
 * msgTypeList.
 */
export function readScene(stored: StoredScene): Scene {
  const { id, sceneName, sceneCode, description, templateList = [] } = stored
  // Flattens the words into one level: { msgType: '4', titleTemplate: '预警' } gives the key
  // "4.titleTemplate", the same key that the fields of template use.
  const written = templateList.flatMap(({ msgType, ...given }) =>
    Object.entries(given).map(([word, text]) => [`${msgType}.${word}`, text] as const),
  )
  const receivers = joined(stored.receiverTypelist)
  const messageTypes = joined(templateList.map(({ msgType }) => msgType))
  // Both chat corrections start from the texts as stored and only add. Receivers '1' with type '4'
  // become '1,4' and '4', since the chat on either side is enough; a scene with it on neither side
  // stays as it is.
  return {
    ...Object.fromEntries(written),
    id,
    sceneName,
    sceneCode,
    description,
    triggerType: String(stored.triggerType) in triggers ? String(stored.triggerType) : '1',
    receivers: hasChat(messageTypes) ? alike(messageTypes, receivers) : receivers,
    messageTypes: hasChat(receivers) ? alike(receivers, messageTypes) : messageTypes,
    users: joined(stored.specialReceiverUserIds),
  }
}

/** Only the words of ticked message types are sent. */
export function writeScene({ receivers, messageTypes, users, ...scene }: Scene): StoredScene {
  const { id, sceneName, sceneCode, description, triggerType } = scene
  const msgTypeList = keysIn(messageTypes)
  // A ticked type gets all its known words, with '' for one never filled in. Words of an unticked
  // type may still be in the scene but are not picked up here.
  const templateList = msgTypeList.map(msgType => ({
    msgType,
    ...Object.fromEntries((words[msgType] ?? []).map(word => [word, scene[`${msgType}.${word}`] ?? ''])),
  }))
  return {
    id,
    sceneName,
    sceneCode,
    description,
    triggerType: String(triggerType),
    receiverTypelist: keysIn(receivers),
    msgTypeList,
    templateList,
    specialReceiverUserIds: keysIn(users),
  }
}

export const sceneList: List<StoredScene> = {
  title: '消息模板',
  heading: 'sceneName',
  // A code without a label shows as '-'.
  tag: ({ triggerType }) => ({ label: label(triggers, triggerType) || '-', tone: 'plain' }),
  rows: [{ value: 'description' }],
  request,
  pageSize: 8,
  endAfter: 7,
  add: '/pages/MessageTemplate/add',
  swiped: [
    { label: '编辑', run: ({ id }) => open('/pages/MessageTemplate/add', { id }) },
    {
      label: '删除',
      question: '确定要删除此记录吗？',
      run: ({ id = '' }) => send(`DELETE ${path`datamanager/scene/${id}`}`),
      done: '删除成功',
      danger: true,
    },
  ],
}

const template = (msgType: string, title: string): Section<Scene> => {
  // Only the long texts outside the group chat are limited to 500 characters; the short ones and
  // the chat's content get no maximum here.
  const text = (word: Word, label: string, area = false): Field<Scene> => ({
    key: `${msgType}.${word}`,
    label,
    kind: area ? 'area' : 'text',
    max: area && msgType !== groupChat ? 500 : undefined,
  })
  const isSms = msgType === '1'
  return {
    title,
    // Shows the section only while its message type is ticked, by the same keys from which
    // writeScene builds templateList.
    when: ({ messageTypes }) => keysIn(messageTypes).includes(msgType),
    rows: isSms
      ? [text('smsCode', '短信代码'), text('msgTemplate', '短信模版', true)]
      : [text('titleTemplate', '标题'), text('msgTemplate', '内容', true), text('urlTemplate', '跳转路径')],
  }
}

export const sceneForm: Page<Scene> = {
  title: ({ id }) => (id ? '编辑模板' : '新增模板'),
  initial: () => ({ triggerType: '1' }),
  // Finds the scene by searching a page of up to 1000 from the list request. The stored id may be
  // a number while the page passes a text, hence the String before comparing. No match throws, so
  // the form does not open as an empty one.
  async load(id) {
    const { rows } = await request({ pageNum: 1, pageSize: 1000 })
    const found = rows.find(scene => String(scene.id) === id)
    if (!found) throw new Error(`No scene ${id}`)
    return readScene(found)
  },
  // Read the same way as in load, so these records have the form's shape.
  newestRecords: async () => (await request({ pageNum: 1, pageSize: 10 })).rows.map(readScene),
  sections: [
    {
      title: '基本信息',
      rows: [
        { key: 'sceneName', label: '模版名称', kind: 'text', required: true },
        { key: 'sceneCode', label: '场景编码', kind: 'text', required: true },
        {
          key: 'triggerType',
          label: '触发条件',
          kind: 'radio',
          required: true,
          options: codeOptions(triggers),
        },
      ],
    },
    { title: '应用场景', rows: [{ key: 'description', kind: 'area', required: true, max: 200 }] },
    {
      title: '接收人',
      rows: [
        {
          key: 'receivers',
          kind: 'tags',
          required: true,
          marked: false,
          options: () => optionsFrom(`${scenes}/receiverType/list`, 'key', 'value'),
          // Ticking or unticking the group chat here changes the message types too; the
          // messageTypes field does the reverse. Other keys have no effect on the opposite field.
          fills: (keys: string, { messageTypes }) => ({ messageTypes: alike(keys, messageTypes) }),
        },
        {
          key: 'users',
          label: '选择人员',
          placeholder: '选择人员',
          hint: ({ users }) => (users ? `已选择 ${keysIn(users).length} 人` : ''),
          kind: 'choices',
          confirmText: '完成',
          searchWords: { hint: '搜索用户...', emptyText: '未查询到人员' },
          // Particular people can be picked only while receiver key '1' is ticked.
          when: ({ receivers }) => keysIn(receivers).includes('1'),
          async options() {
            // The huge page size asks for everybody in one reply, since the options are fetched
            // just once here.
            const people = await optionsFrom('system/user/getIdNameList', 'id', ['name', 'userName'], {
              pageNum: 1,
              pageSize: 1000000000,
            })
            // Adds the department's name as detail, which helps to tell people with equal names
            // apart. Someone without a department simply gets undefined.
            return people.map(person => ({
              ...person,
              detail: (person.record as { dept?: { deptName?: string } }).dept?.deptName,
            }))
          },
        },
      ],
    },
    {
      title: '消息类型',
      rows: [
        {
          key: 'messageTypes',
          kind: 'tags',
          required: true,
          marked: false,
          options: () => optionsFrom(`${scenes}/msgType/list`, 'key', 'value'),
          fills: (keys: string, { receivers }) => ({ receivers: alike(keys, receivers) }),
        },
      ],
    },
    template('1', '短信配置'),
    template('2', 'WebSocket配置'),
    template('3', 'App推送配置'),
    template('4', '企业微信配置'),
    template('5', '邮箱配置'),
  ],
  actions: [
    { label: '取消', run: () => goBack() },
    {
      label: '保存',
      // The id decides between changing and creating; both use the same path, and the id travels
      // in the body.
      run: scene => send(`${scene.id ? 'PUT' : 'POST'} ${scenes}`, writeScene(scene)),
      done: ({ id }) => (id ? '更新成功' : '保存成功'),
      waiting: '保存中...',
    },
  ],
  leave: '/pages/MessageTemplate/index',
}
