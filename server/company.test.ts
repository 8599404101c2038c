// @vitest-environment node
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { api, type Fields } from './http'
import './routes'
import { byNickName, byPhone, users } from './people'
import { addSamplePeople } from './samplePeople'
import { openStore } from './store'
import { ask } from './testCompany'

// Each test gets a fake clock and a newly opened store with the sample people. The store has to be
// opened before people are added to it.
beforeEach(() => {
  vi.useFakeTimers()
  vi.advanceTimersByTime(3_600_000) // the codes of earlier tests have expired
  openStore()
  addSamplePeople()
})

/** Asks for a code and reads it from the terminal's output. */
async function codeFor(phone: string): Promise<string> {
  // The spy both captures the code and keeps it out of the test output.
  const log = vi.spyOn(console, 'log').mockImplementation(() => {})
  await ask('', 'GET app/login/getPhoneCaptcha', { telPhone: phone })
  // Takes four digits after a colon at the very end of the last logged line, so a line ending in
  // ": 0427" gives "0427". If no code was logged the result is '', which lets the cases with
  // unknown or disabled numbers go on to the login request.
  const code = /: (\d{4})$/.exec(String(log.mock.lastCall?.[0]))?.[1] ?? ''
  log.mockRestore()
  return code
}

/**
 * Signs in through the real requests, so each token rests on a code that was just sent. The person
 * must be among the sample people.
 */
async function signIn(nickName: string): Promise<string> {
  const phoneNumber = byNickName(nickName)!.phonenumber
  const code = await codeFor(phoneNumber)
  return (await ask('', 'POST app/login', { checkingType: 0, phoneNumber, code })).token
}

describe('Logging in', () => {
  // The columns are the case's name, the phone number, what the person types given the real code,
  // the milliseconds that pass before the login, and the expected reply code. The wrong code is
  // derived from the real one, so it differs even if the real one happens to be 0000.
  test.each([
    ['with the code that was sent', '13800000001', (code: string) => code, 0, 200],
    ['with another code', '13800000001', (code: string) => (code === '0000' ? '0001' : '0000'), 0, 500],
    ['with a code that has expired', '13800000001', (code: string) => code, 61_000, 500],
    ['with a number that nobody has', '13700000000', (code: string) => code, 0, 502],
    ['with a disabled account', '13800000013', (code: string) => code, 0, 500],
  ])('%s', async (_case, phoneNumber, typed, later, answer) => {
    const code = typed(await codeFor(phoneNumber))
    // The clock is fake, so the 61 seconds of the expiry case pass at once.
    vi.advanceTimersByTime(later)
    const reply = await ask('', 'POST app/login', { checkingType: 0, phoneNumber, code })
    expect(reply.code).toBe(answer)
    // A token may come only with success; a refusal that still carried one would fail here.
    expect(!!reply.token).toBe(answer === 200)
  })

  test('no second code is sent before the first expires, and none to an unknown number if the app asks for this check', async () => {
    // No time passes after this request, so the first code is still valid when the second is asked
    // for.
    await codeFor('13800000001')
    const again = await ask('', 'GET app/login/getPhoneCaptcha', { telPhone: '13800000001', checkingType: 1 })
    expect(again).toMatchObject({ code: 500, msg: '验证码未过期,请勿频繁获取' })
    const unknown = await ask('', 'GET app/login/getPhoneCaptcha', {
      telPhone: '13700000000',
      checkingType: 1,
    })
    expect(unknown.code).toBe(502)
  })

  test('a session ends with the logout, and a disabled person learns why nothing works', async () => {
    const [first, second] = [await signIn('林晓'), await signIn('周明')]
    await ask(first, 'POST logout')
    expect((await ask(first, 'GET datamanager/menu/list')).code).toBe(401)
    // Changes the account directly in the store while the session from before stays open.
    users.change(byNickName('周明')!.id, { status: 1 })
    // The user's own data still arrives after the account is disabled, which lets the app see
    // status 1. Other requests, such as the menu list, get 401 with the reason.
    expect(await ask(second, 'GET app/sysUser/getUserInfo', { v: 1 })).toMatchObject({ user: { status: 1 } })
    expect(await ask(second, 'GET datamanager/menu/list')).toMatchObject({
      code: 401,
      msg: '您的账户已被禁用',
    })
  })

  test('a person can register once, as a driver', async () => {
    // The same data, code included, is sent twice: the first request creates the account and
    // returns a token, the second must fail.
    const data = { phoneNumber: '13700000000', code: await codeFor('13700000000'), userType: '02' }
    expect((await ask('', 'POST app/login/register', data)).token).toBeTruthy()
    expect(byPhone('13700000000')?.userType).toBe('02')
    expect((await ask('', 'POST app/login/register', data)).code).toBe(500)
  })
})

test('people can add the tiles that belong to their own work', async () => {
  const token = await signIn('林晓')
  const { data } = await ask<Fields[]>(token, 'GET datamanager/menu/list')
  // Throws if the list lacks the name, so a tile that is missing there fails the test at this
  // point.
  const named = (name: string) => data.find(menu => menu.menuName === name)!.menuId
  const shown = async () =>
    ((await ask(token, 'GET app/sysUser/getUserInfo')).menus as Fields[]).map(menu => menu.menuName)

  expect(await shown()).not.toContain('培训申请')
  await ask(token, 'POST datamanager/menu', { menuId: named('培训申请') })
  await ask(token, `DELETE datamanager/menu/${named('加班')}`)
  // This tile is in the menu list, or named would throw, yet adding it must be refused. The check
  // of the shown tiles below proves that nothing was added despite the refusal.
  expect((await ask(token, 'POST datamanager/menu', { menuId: named('资金日报') })).code).toBe(500)
  const menus = await shown()
  expect(menus).toContain('培训申请')
  expect(menus).not.toContain('加班')
  expect(menus).not.toContain('资金日报')
})

test('drivers can send the requests of their own screens only, and staff need a tile to change records', async () => {
  const [driver, staff] = [await signIn('马强'), await signIn('林晓')]
  // Sends the requests together; the codes still come back in the order of the requests.
  const codes = (token: string, requests: string[]) =>
    Promise.all(requests.map(async request => (await ask(token, request)).code))
  expect(await codes(driver, ['GET app/sysUser/getUserInfo', 'GET trans/order/list'])).toEqual([200, 200])
  const staffRequests = [
    'GET app/addressBook/list',
    'GET datamanager/customer/listforapp',
    'GET message/detail/list',
  ]
  expect(await codes(driver, staffRequests)).toEqual([500, 500, 500])
  const changes = [
    'POST datamanager/customer',
    'POST datamanager/collectionPlanReply',
    'POST datamanager/trial',
  ]
  // Checks the message and not just the code, so that a refusal for another reason, such as a
  // missing field, does not pass.
  for (const change of changes) expect((await ask(staff, change)).msg).toBe('请先在菜单设置中添加该功能')
})

test('an uploaded file opens by its key without a session, but never runs as a page', async () => {
  const token = await signIn('林晓')
  const form = new FormData()
  // Both files have the same name on purpose: their keys must differ, or one would replace the
  // other.
  form.append('files', new File(['<script>alert(1)</script>'], '报价.html', { type: 'text/html' }))
  form.append('files', new File(['second'], '报价.html'))
  const sent = (await ask<Fields[]>(token, 'POST common/uploadMulti/returnUrl', form)).data
  const keys = sent.map(file => file.fileKey)
  expect(new Set(keys).size).toBe(2)

  const { data } = await ask<Fields[]>(token, 'GET common/getByFileKeys/returnUrl', {
    fileKeys: keys.join(','),
  })
  expect(data).toEqual(sent)
  // The address carries the prefix under which the app reaches the server; the request goes
  // straight to the api, which does not know it.
  const reply = await api.request(String(data[0]!.url).replace('/trans-api', ''))
  expect(await reply.text()).toContain('alert(1)')
  // Together these two headers make a browser download the file instead of showing it as a page,
  // although it was sent as text/html.
  expect(reply.headers.get('content-disposition')).toMatch(/^attachment/)
  expect(reply.headers.get('content-type')).toBe('application/octet-stream')
})

test('the address book is sorted by initials and searched by name or number', async () => {
  const token = await signIn('林晓')
  const { data } = await ask<Fields[]>(token, 'GET app/addressBook/list')
  const letters = data.map(group => group.letter)
  // The set drops repeated letters, so this proves both the order and that each letter has just
  // one group.
  expect(letters).toEqual([...new Set(letters)].sort())
  const names = async (searchStr: string) =>
    ((await ask<Fields[]>(token, 'GET app/addressBook/list', { searchStr })).data ?? [])
      .flatMap(group => group.list as Fields[])
      .map(contact => contact.nickName)
  // A part of the name is enough to match, hence two results.
  expect(await names('王伟')).toEqual(['王伟', '王伟明'])
  expect(await names('13800000005')).toEqual(['孙悦'])
  expect(await names('何平')).toEqual([]) // his account is disabled
})
