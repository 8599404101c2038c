/*
 * Checks which addresses get opened, and how: directly, through a download with the session's
 * token, or not at all. The device, the host and `fetch` are replaced, so the tests read the
 * outcome from the calls that `openAddress`, `showToast` and `ask` receive.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { connectSession, serverRoot } from '@/common/request'
import { openAddress } from '@/device/openAddress'
import { showToast } from '@/host'
import { openFileAt } from './openFile'

vi.mock('@/device/openAddress')
// `front` has no value here, before or after a download, so the check for a changed screen lets
// the file through.
vi.mock('@/host', () => ({
  front: {},
  showToast: vi.fn(),
  // Downloads pass a function, other callers a promise; both forms must work.
  withLoading: (_text: string, work: Promise<unknown> | (() => unknown)) =>
    typeof work === 'function' ? work() : work,
}))

const ask = vi.fn()
beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('fetch', ask)
  URL.createObjectURL = () => 'blob:file'
  connectSession({ token: () => 'secret', expired() {}, disabled() {}, alertTitle() {} })
})

test('a file on another server is opened where it is, and that server learns no token', async () => {
  await openFileAt('https://files.example.com/合同.pdf')
  expect(ask).not.toHaveBeenCalled()
  expect(openAddress).toHaveBeenCalledWith(expect.stringMatching(/^https:\/\/files\.example\.com\//), '')
})

test("a file on our server is fetched with the session's token and keeps its name", async () => {
  // The blob's type becomes the content type of the response, which decides that this is a file.
  ask.mockResolvedValue(new Response(new Blob(['x'], { type: 'application/pdf' })))
  await openFileAt('common/download?fileKey=k1', '合同.pdf')
  expect(ask).toHaveBeenCalledWith(
    `${serverRoot}common/download?fileKey=k1`,
    expect.objectContaining({ headers: { Authorization: 'Bearer secret' } }),
  )
  expect(openAddress).toHaveBeenCalledWith('blob:file', '合同.pdf')
})

test('a refusal in place of the file is not opened as one', async () => {
  // The status is 200, so only the JSON content type marks the refusal.
  ask.mockResolvedValue(Response.json({ code: 500, msg: '文件不存在' }))
  await openFileAt('common/download?fileKey=k1', '合同.pdf')
  expect(openAddress).not.toHaveBeenCalled()
  expect(showToast).toHaveBeenCalledWith('预览失败，请稍后重试')
})

test.each(['', null, 'javascript:alert(1)', ' JAVASCRIPT:alert(1)', 'data:text/html,x', 'https://'])(
  '%j is no address to open',
  async address => {
    await openFileAt(address)
    expect(openAddress).not.toHaveBeenCalled()
    expect(showToast).toHaveBeenCalledWith('无可预览地址')
  },
)
