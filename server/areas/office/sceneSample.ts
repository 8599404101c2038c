/*
 * Fills the scenes table with two sample message rules, one for a new approval and one for a
 * contract near its end. Receivers and message types are keys that count from 1 in the lists of
 * scenes.ts.
 */
import { byNickName } from '../../people'
import { scenes } from './scenes'

export function addSampleScenes(): void {
  const template = { titleTemplate: '审批提醒', urlTemplate: 'pages/process/process' }
  scenes.add({
    sceneName: '审批到达提醒',
    sceneCode: 'APPROVAL_ARRIVED',
    description: '单据到达审批人时，提醒审批人及时处理',
    triggerType: '1',
    receiverTypelist: '3',
    specialReceiverUserIds: '',
    msgTypeList: ['3'],
    templateList: [{ msgType: '3', ...template, msgTemplate: '您有一条新的审批，请及时处理' }],
  })
  // The receivers are a list here and a text above, so both stored forms occur. In templateList
  // the later titleTemplate replaces the one spread from template.
  scenes.add({
    sceneName: '合同到期预警',
    sceneCode: 'CONTRACT_EXPIRING',
    description: '合同到期前三十天，每天上午提醒合同负责人办理续签或终止',
    triggerType: '2',
    receiverTypelist: ['1', '4'],
    specialReceiverUserIds: ['郑华', '周明'].map(name => String(byNickName(name)?.userId)),
    msgTypeList: ['1', '4'],
    templateList: [
      { msgType: '1', smsCode: 'SMS_1024', msgTemplate: '合同即将到期，请登录工作台查看' },
      { msgType: '4', ...template, titleTemplate: '合同到期预警', msgTemplate: '合同即将到期，请尽快处理' },
    ],
  })
}
