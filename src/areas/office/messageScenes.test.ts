/*
 * Checks that scenes survive the way from storage to form and back, and that the group chat is
 * ticked among receivers and message types alike.
 */
import { expect, test } from 'vitest'
import { alike, readScene, writeScene } from './messageScenes'

/**
 * Mixes both stored shapes on purpose: receivers as a joined text, message types as an array. Type
 * '9' has no known words.
 */
const stored = {
  id: 5,
  sceneName: '合同到期预警',
  sceneCode: 'CONTRACT_EXPIRING',
  description: '提前三十天提醒',
  triggerType: '2',
  receiverTypelist: '1,4',
  msgTypeList: ['4', '9'],
  templateList: [{ msgType: '4', titleTemplate: '预警', msgTemplate: '请处理' }, { msgType: '9' }],
  specialReceiverUserIds: '7,8',
}

test('a scene that was only opened is saved as it was, its receivers included', () => {
  expect(writeScene(readScene(stored))).toEqual({
    ...stored,
    receiverTypelist: ['1', '4'],
    templateList: [{ ...stored.templateList[0], urlTemplate: '' }, { msgType: '9' }],
    specialReceiverUserIds: ['7', '8'],
  })
})

test.each([
  { receiverTypelist: ['1'], msgType: '4', receivers: '1,4', messageTypes: '4' },
  { receiverTypelist: ['4'], msgType: '2', receivers: '4', messageTypes: '2,4' },
])('a stored scene reaches the group chat by both or by neither (%#)', given => {
  const { receivers, messageTypes } = given
  // Keeps the msgTypeList of the sample, so the expected messageTypes show that reading goes by
  // templateList.
  const scene = { ...stored, ...given, templateList: [{ msgType: given.msgType }] }
  expect(readScene(scene)).toMatchObject({ receivers, messageTypes })
})

// The cases cover adding the chat, removing it, and leaving an agreeing text in its order.
test.each([
  ['1,4', '2', '2,4'],
  ['1', '2,4', '2'],
  ['4', '4,2', '4,2'],
])('with %s ticked, %s becomes %s', (keys, other, result) => {
  expect(alike(keys, other)).toBe(result)
})
