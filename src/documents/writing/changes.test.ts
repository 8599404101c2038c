/*
 * Checks what an entry sets off in a document: fields worked out anew, dependent choices emptied,
 * problems named before a save. The tests share one page description, in which `days` of a line
 * feeds `total`, and `total` feeds `rest`. They write into a blank document in place, so later
 * steps build on what earlier ones left.
 */
import { expect, test } from 'vitest'
import { sum } from '@/common/money'
import { namesOf, rowsOf, type AnySection } from '../rows'
import { applyChange, blankDoc, takeOver, withoutBlankLines } from './changes'
import { noticeOf, problems } from './problems'

/* eslint-disable @typescript-eslint/no-explicit-any -- documents without a type of their own */
const sections = [
  {
    title: '基本信息',
    rows: [
      { key: 'company', label: '主体', kind: 'choice', options: [], required: true },
      { key: 'dept', label: '部门', kind: 'choice', options: [], after: 'company', nameKey: 'deptName' },
      { key: 'start', label: '开始', kind: 'date' },
      { key: 'end', label: '结束', kind: 'date', after: 'start' },
      { key: 'opens', label: '开门', kind: 'time' },
      { key: 'closes', label: '关门', kind: 'time', after: 'opens' },
      { key: 'phone', label: '电话', kind: 'phone' },
    ],
  },
  {
    rows: [
      {
        key: 'legs',
        label: '行程',
        kind: 'lines',
        required: true,
        requiredInFirst: ['by'],
        rows: [
          { key: 'place', label: '地点', kind: 'text', required: true },
          { key: 'by', label: '交通', kind: 'text' },
          {
            key: 'days',
            label: '天数',
            kind: 'number',
            // `undefined` leaves the field as it is, so clearing `place` later wouldn't clear a 1
            // in `days`.
            follows: ({ place }: any) => (place ? 1 : undefined),
          },
        ],
      },
      {
        key: 'total',
        label: '合计',
        kind: 'number',
        max: 9,
        // Stands above `rest` because followers are worked out in row order: `rest` must see the
        // new total.
        follows: ({ legs }: any) => sum(legs.map(({ days }: any) => days)),
      },
      { key: 'rest', label: '余额', kind: 'number', follows: ({ total }: any) => 10 - total },
    ],
  },
] as unknown as AnySection[]
const rows = rowsOf(sections)
const write = (doc: any, changed: object, target = doc) => applyChange(rows, doc, target, changed)

test('totals follow the lines, and what follows them too; a figure typed by hand stays until they change', () => {
  const doc = blankDoc(rows)
  write(doc, { place: '唐山' }, doc.legs[0])
  expect(doc).toMatchObject({ legs: [{ days: 1 }], total: 1, rest: 9 })
  // The lines still add up to 1, so the typed 5 stays, and `rest` becomes 10 - 5.
  write(doc, { total: 5 })
  expect(doc).toMatchObject({ total: 5, rest: 5 })
  write(doc, { company: 3 })
  write(doc, { place: '保定' }, doc.legs[0])
  expect(doc.total).toBe(5)
  // The sum moves from 1 to 3 and replaces the typed 5; `days` stays 3, as its own rule still
  // gives 1.
  write(doc, { days: 3 }, doc.legs[0])
  expect(doc).toMatchObject({ total: 3, rest: 7 })
  // A draft brings its lines back whole.
  write(doc, { legs: [{ place: '唐山', days: 4 }, { place: '保定' }, { place: '北京', days: '' }] })
  // In lines new to the document a present value counts as entered, even the emptied one. Only the
  // missing `days` is worked out, and 4 + 1 makes 5.
  expect(doc).toMatchObject({ legs: [{ days: 4 }, { days: 1 }, { days: '' }], total: 5 })
})

test('the user’s own lines never get a colleague’s total', () => {
  const doc = blankDoc(rows)
  write(doc, { days: 3 }, doc.legs[0])
  // The user's lines still add up to 3, so that total is put back over the 8.
  takeOver(rows, doc, { company: 5, total: 8 })
  expect(doc).toMatchObject({ company: 5, total: 3 })
  // Now the lines add up to 4, not the former 3, so the 8 that came with them stays.
  takeOver(rows, doc, { legs: [{ days: 4 }], total: 8 })
  expect(doc.total).toBe(8)
})

test('a new first choice empties what depended on the former one, but no day that still fits', () => {
  const doc: any = {
    ...blankDoc(rows),
    company: 1,
    dept: 2,
    deptName: '财务部',
    start: '2026-03-01',
    end: '2026-03-05',
  }
  write(doc, { company: '1' })
  expect(doc.dept).toBe(2)
  // A dependent choice that comes in the same change is kept.
  write(doc, { company: 3, dept: 4, deptName: '工程部' })
  expect(doc.dept).toBe(4)
  write(doc, { company: 1, phone: undefined }) // this company has none
  expect(doc).toMatchObject({ dept: '', deptName: '', phone: '' })
  write(doc, { company: '' })
  write(doc, { dept: 4 })
  write(doc, { company: 3 })
  expect(doc.dept).toBe(4)
  write(doc, { start: '2026-03-04' })
  expect(doc.end).toBe('2026-03-05')
  write(doc, { start: '2026-03-06' })
  expect(doc.end).toBe('')
  write(doc, { opens: '09:00', closes: '18:00' })
  write(doc, { opens: '10:00' })
  expect(doc.closes).toBe('18:00')
  // An end typed before the start of 6 March isn't emptied, only reported.
  write(doc, { end: '2026-03-05' })
  expect(problems(sections, doc).map(noticeOf)).toContain('结束不能早于开始')
  // As plain text '9' sorts after '17', which would put the start after the end.
  write(doc, { start: '2026-03-05 9', end: '2026-03-05 17:00:00' }) // the server may cut a time short
  expect(problems(sections, doc).map(noticeOf)).not.toContain('结束不能早于开始')
})

test('what is missing is told from top to bottom; blank lines neither count nor go out', () => {
  const doc = blankDoc(rows)
  const all = (needs?: string[]) => problems(sections, doc, needs).map(noticeOf)
  // The only line is blank, so its missing fields are asked for instead of a line as such; `by` is
  // among them through `requiredInFirst`.
  expect(all()).toEqual(['请选择主体', '请输入地点', '请输入交通'])
  expect(all(['company'])).toEqual(['请选择主体'])
  write(doc, { company: 1, phone: '1380000', total: 12 })
  const blank = blankDoc(rows.flatMap(row => ('rows' in row ? row.rows : [])))
  doc.legs.push({ ...blank, days: 2 }, { ...blank, place: '唐山' })
  // The blank first line is skipped but keeps its number. `requiredInFirst` then applies to the
  // first written line, number 2, so the third may lack `by`.
  const missing = ['行程2：请输入地点', '行程2：请输入交通']
  expect(all()).toEqual(['请输入正确的电话', ...missing, '合计不能大于9', '余额不能为负数'])
  expect(withoutBlankLines(rows, doc).legs).toMatchObject([{ days: 2 }, { place: '唐山' }])
})

test('a line with a button of its own is checked alone, and only in the fields that the button needs', () => {
  const doc = blankDoc(rows)
  // The given line is checked even while blank, and problems outside it, such as the missing
  // company, are dropped.
  const inLine = (needs?: string[]) => problems(sections, doc, needs, doc.legs[0]).map(noticeOf)
  expect(inLine()).toEqual(['请输入地点', '请输入交通'])
  expect(inLine(['by'])).toEqual(['请输入交通'])
  // An empty list needs no field, while no list at all needs every required one.
  expect(inLine([])).toEqual([])
})

test('what a colleague has changed is named as the screen names it', () => {
  // Such a label names single lines, so the section's title has to stand for the whole list.
  const numberedLegs = { key: 'legs', kind: 'lines', label: (number: number) => `第${number}项`, rows: [] }
  const page = [...sections, { title: '费用明细', rows: [numberedLegs] }] as AnySection[]
  expect(namesOf(page, blankDoc(rows), ['company', 'legs'])).toEqual(['主体', '行程', '费用明细'])
})
