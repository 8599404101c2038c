// @vitest-environment node
import dayjs from 'dayjs'
import { beforeAll, expect, test } from 'vitest'
import type { Fields } from '../../http'
import '../../routes'
import { addSampleData } from '../../sampleData'
import { openStore } from '../../store'
import { ask, openCompany } from '../../testCompany'

// The sample data goes into the opened store and belongs to the company's people, so it comes
// last. The tests share this one store, and what a test saves stays there for the next.
beforeAll(() => {
  openCompany()
  openStore()
  addSampleData()
})

/**
 * The days count back from today, as the sample data does, so the ranges keep hitting deliveries
 * whenever the tests run.
 */
const day = (daysAgo: number) => dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD')
const sum = (rows: Fields[], key: string) => rows.reduce((total, row) => total + Number(row[key]), 0)

// The New Year case starts on the first of January last year: in 2025 the text 2025-01-01 becomes
// 2024-01-01. The last case checks that empty charts and empty lists agree on zero.
test.each([
  ['a week', day(7), day(0)],
  ['the last two months', day(60), day(0)],
  [
    'a time over New Year',
    dayjs()
      .format('YYYY-01-01')
      .replace(/^\d+/, year => String(Number(year) - 1)),
    day(0),
  ],
  ['a day without deliveries', '2020-01-01', '2020-01-01'],
])('each bar of a chart is the sum of the list that opens from it, for %s', async (_, startTime, endTime) => {
  const range = { startTime, endTime }
  const path = 'GET datamanager/businessAnalysis'
  const { data } = await ask<Record<string, Fields[]>>('郑华', `${path}/getBusinessAnalysis`, range)
  // Brings the three charts into one shape: the route behind the bar, the key to send and the tons
  // to expect. The area chart splits its tons by type, so both parts are added first.
  const bars = [
    ...data.salesAreaContrast!.map(({ salesArea, kvt, gs }) => ({
      request: 'clickSalesAreaContrast',
      key: { salesArea },
      tons: Number(kvt) + Number(gs),
    })),
    ...data.industry!.map(({ industryType, buyCapacity }) => ({
      request: 'clickIndustry',
      key: { industryType },
      tons: buyCapacity,
    })),
    ...data.productionDeliveringAmount!.map(({ factoryId, buyCapacity }) => ({
      request: 'clickProductionDeliveringAmount',
      key: { factoryId },
      tons: buyCapacity,
    })),
  ]
  for (const { request, key, tons } of bars) {
    // The large page size brings the whole list at once; a shorter page would make the sum too
    // small.
    const { rows } = await ask('郑华', `${path}/${request}`, { ...range, ...key, pageSize: 1000 })
    // The two sides add decimals in different order, so they may differ in the last digits.
    expect(sum(rows, 'sendQuantity')).toBeCloseTo(Number(tons), 6)
  }
})

test('a saved plan replaces the sender’s whole month and no other plan', async () => {
  const stored = async (person: string) =>
    (await ask<Fields[]>(person, 'GET datamanager/salesPlan/getNextMonthPlan')).data
  // The route takes a list as its body, while ask is typed for an object, hence the cast.
  const save = (person: string, lines: Fields[]) =>
    ask(person, 'POST datamanager/salesPlan/batchAdd', lines as unknown as Fields)
  const [before, colleaguesPlan] = [await stored('王伟'), await stored('王伟明')]
  const line = { factoryId: 201, productCodeUpcase: 'KVT-F', tankerNum: '60', tonpackageNum: '' }

  // Saves two products, then only the first, so the second must be gone afterwards.
  await save('王伟', [line, { ...line, productCodeUpcase: 'SDG-F', tankerNum: '', tonpackageNum: '32' }])
  await save('王伟', [line])
  // Both requests must be refused, one for a negative quantity and one for its sender, and neither
  // may touch the stored plan.
  expect(await save('王伟', [{ ...line, tankerNum: '-5' }])).toMatchObject({ code: 500 })
  expect(await save('吴刚', [line])).toMatchObject({ code: 500 })

  const after = await stored('王伟')
  // The sample data leaves this seller without a plan for the coming month, so exactly one row is
  // added. Had the second save not replaced the first, there would be two.
  expect(after).toHaveLength(before.length + 1)
  expect(after).toContainEqual(expect.objectContaining({ productCodeUpcase: 'KVT-F', tankerNum: 60 }))
  expect(await stored('王伟明')).toEqual(colleaguesPlan)
})

test('only the person who archives a contract can replace its signed copies', async () => {
  // Looks for a sample contract that has passed the other steps and now waits in this person's
  // list to be archived.
  const { rows } = await ask('孙悦', 'GET datamanager/homePage/needToDealtWith', { pageSize: 100 })
  const task = rows.find(row => row.flowType === 'salesContract' && row.name === '归档')!
  const id = (task.flowProcessList as Fields[])[0]!.relationCode
  const files = async () =>
    (await ask<Fields[]>('王伟', 'POST datamanager/contract/getFileList', { id })).data.map(
      file => file.fileKey,
    )
  const replace = (person: string, fileKey: unknown) =>
    ask(person, 'POST datamanager/contract/updateContractFile', { id, fileKey })
  const [key] = await files()

  // The key is valid here, so the refusal can only come from the person. The next two requests
  // have the right person but an unknown key and broken JSON.
  expect(await replace('王伟', JSON.stringify([key]))).toMatchObject({ code: 500 })
  expect(await replace('孙悦', JSON.stringify(['unknown']))).toMatchObject({ code: 500 })
  expect(await replace('孙悦', '[')).toMatchObject({ code: 500, msg: '提交的内容格式有误' })
  // None of the refused requests may have changed the files.
  expect(await files()).toEqual([key])
  expect(await replace('孙悦', JSON.stringify([key]))).toMatchObject({ code: 200 })
})
