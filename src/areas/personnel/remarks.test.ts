/*
 * Checks how approvers' remarks are turned into stored text and back, and which remark is filed
 * for a decision. The first table runs the remark formats of several documents through write and
 * read, so a change to one of these formats shows up against a literal text. The second finds an
 * approver's opinion in a view by its node and asks remarkFor what to file, given what was
 * written, the decision and perhaps an earlier remark.
 */
import { expect, test } from 'vitest'
import { opinionAt, opinionsIn, remarkFor } from '@/documents/sections/opinions'
import { attendance, confirmation, terms } from './confirmation'
import { departureSections } from './departureView'
import { documentIssuance } from './documentIssuance'
import { onboarding, plan } from './onboarding'
import { inJson } from '@/documents/approval/remarks'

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
    { supervisorName: '王伟', workPlanContent: '熟悉|||产线\n独立值班', opinion: '原则同意' },
    '[督导员]王伟|||[工作计划]熟悉|||产线\n独立值班|||[意见]原则同意',
  ],
])('what is read back means what was written (%#)', (remark, written, stored) => {
  const { write, read } = remark as { write: (doc: object) => string; read: (text: string) => object }
  expect(write(written)).toBe(stored)
  // Compares texts, not objects, because writing fills gaps: an empty `early` is stored as 早退0次,
  // so reading can't give the empty value back.
  expect(write(read(stored))).toBe(stored)
  // A plain text fits none of these formats and must give undefined: the resignation view relies
  // on that to take the text itself as the opinion.
  expect(read('同意')).toBeUndefined()
})

const attended = (late: number) => `出勤情况：迟到${late}次，早退0次，病假0次，事假0次`
const wrote = { supervisorName: '王伟', workPlanContent: '值班', opinion: '' }
const planned = '[督导员]王伟|||[工作计划]值班|||[意见]'
const cleared = { assetCoa: '已交回' }
test.each([
  { view: onboarding, at: '试用部门负责人', wrote, files: `${planned}同意` },
  { view: onboarding, at: '试用部门负责人', wrote, entrusts: true, files: planned },
  { view: onboarding, at: '试用部门负责人', wrote, refuses: true, files: '' },
  { view: documentIssuance, at: '总经理', files: '同意' },
  { view: documentIssuance, at: '总经理', refuses: true, files: '' },
  { view: documentIssuance, at: '总经理', there: ['别人', '可以发布'], files: '同意' },
  { view: { sections: departureSections }, at: '系统人员', wrote: cleared, entrusts: true, files: '' },
  { view: { sections: departureSections }, at: '财务负责人', there: ['别人', '{}'], files: '{}' },
  { view: { sections: departureSections }, at: '财务负责人', there: ['赵磊', '{}'], files: '' },
  { view: confirmation, at: '人力资源', files: attended(0) },
  { view: confirmation, at: '人力资源', there: ['别人', attended(3)], files: '' },
  {
    view: confirmation,
    at: '人力资源',
    wrote: { late: '2' },
    there: ['别人', attended(3)],
    files: attended(2),
  },
  { view: confirmation, at: '人力资源', wrote: { late: '2' }, there: ['赵磊', attended(2)], files: '' },
])('nobody files what they did not say, or twice (%#)', given => {
  const { view, at, wrote: written = {}, there, files } = given
  const opinion = opinionAt(opinionsIn(view.sections), at)!
  const decision = given.entrusts ? 'entrust' : given.refuses ? 'reject' : 'pass'
  // The one who decides is 赵磊, so an earlier remark under that name is the user's own. At 财务负责人, a
  // '{}' from 别人 doesn't stop the same '{}' from being filed, but one from 赵磊 does.
  const filed = there ? [{ signName: there[0], auditRemark: there[1] }] : []
  expect(remarkFor(opinion, written, { decision, user: '赵磊', filed, written })).toBe(files)
})
