import { expect, test } from 'vitest'
import { opinionAt, opinionsIn, writeRemark } from '@/documents/opinions'
import type { AnySection } from '@/documents/rows'
import { attendance, terms } from './confirmation'
import { departure } from './departure'
import { documentIssuance } from './documentIssuance'
import { onboarding, plan } from './onboarding'
import { inJson } from './remarks'

const json = inJson<{ day: string; person: string }>({ lastWorkingDate: 'day', handoverPerson: 'person' })

test.each([
  [
    json,
    { day: '2025-04-30', person: '赵"磊' },
    '{"lastWorkingDate":"2025-04-30","handoverPerson":"赵\\"磊"}',
  ],
  [
    attendance,
    { late: '2', early: '', sick: '1', personal: '' },
    '出勤情况：迟到2次，早退0次，病假1次，事假0次',
  ],
  [
    terms,
    {
      salary: '8000',
      contract: '三年；含保密',
      insurance: '全额',
      other: '原拟正式聘用',
      decision: '拟予辞退',
    },
    '1、薪酬：8000元；2、劳动合同及保密协议：三年；含保密；3、五险一金：全额；4、其他：原拟正式聘用；拟予辞退',
  ],
  [
    plan,
    { supervisorName: '王伟', workPlanContent: '熟悉|||产线\n独立值班', opinion: '不同意' },
    '[督导员]王伟|||[工作计划]熟悉|||产线\n独立值班|||[意见]不同意',
  ],
])('what is read back means what was written (%#)', (remark, written, stored) => {
  const { write, read } = remark as { write: (doc: object) => string; read: (text: string) => object }
  expect(write(written)).toBe(stored)
  expect(write(read(stored))).toBe(stored)
  expect(read('同意')).toBeUndefined()
})

const cards = (view: { sections: object[] }) => opinionsIn(view.sections as AnySection[])
const wrote = { supervisorName: '王伟', workPlanContent: '值班', opinion: '' }
test.each([
  [onboarding, '试用部门负责人', 'pass', wrote, '[督导员]王伟|||[工作计划]值班|||[意见]同意'],
  [onboarding, '试用部门负责人', 'entrust', wrote, '[督导员]王伟|||[工作计划]值班|||[意见]'],
  [onboarding, '试用部门负责人', 'reject', wrote, ''],
  [documentIssuance, '总经理', 'pass', {}, '同意'],
  [documentIssuance, '总经理', 'reject', {}, ''],
  [departure.approval!, '系统人员', 'entrust', { assetCoa: '已交回' }, ''],
] as const)('nobody agrees by refusing or handing on (%#)', (view, node, decision, doc, remark) => {
  const all = cards(view as { sections: object[] })
  expect(writeRemark(opinionAt(all, node)!, doc, decision)).toBe(remark)
})
