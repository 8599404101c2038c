/*
 * Mounts the uploader inside a small form, with the file API, the device and the host mocked, and
 * checks which file keys end up in the model, a text joined by ",". `form` builds the page and
 * hands out `press`, which clicks a button by its name, and `arrived`, which waits for the
 * uploads. A test sets its mocks before it presses, since the press starts choosing and uploading.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, ref } from 'vue'
import { getFileUrl, uploadFile } from '@/api/files'
import { useFilesOnTheirWay } from '@/composables/useUploads'
import { chooseFiles, takePhoto } from '@/device/files'
import Uploader from './Uploader.vue'

// Vitest moves these calls above the imports, so the component gets the mocks too. A mocked
// function returns undefined until a test gives it an answer.
vi.mock('@/api/files')
vi.mock('@/device/files')
vi.mock('@/host', () => ({
  useScreen: () => ({ key: 1, confirm: vi.fn() }),
  useLeaveQuestion: vi.fn(),
  showToast: vi.fn(),
  // Hands back the work itself, so its result or its failure reaches the caller unchanged.
  withLoading: (_text: unknown, work: Promise<unknown>) => work,
}))

const invoice = () => new File(['x'], '发票.pdf')
const stored = (fileKey: string, name = '发票.pdf') => ({ fileKey, name, url: '', size: 1 })

beforeEach(() => {
  // A reset also drops recorded calls and unused one-time answers, so `calls[0]` below belongs to
  // the running test.
  vi.mocked(getFileUrl).mockReset().mockResolvedValue([])
  vi.mocked(uploadFile).mockReset()
})

function form(keys = '') {
  const model = ref(keys)
  const Form = defineComponent({
    components: { Uploader },
    setup: () => ({ model, ...useFilesOnTheirWay() }),
    template: '<Uploader v-model="model" />',
  })
  const page = mount(Form)
  /** Ends when all uploads have ended, as a save waits for them. */
  const arrived = () => (page.vm as unknown as { arrived: () => Promise<boolean> }).arrived()
  const press = async (name: string) => {
    // A button with only an icon is found by its `aria-label`, any other by its text. If there is
    // none, the click throws and the test fails.
    await page
      .findAll('button')
      .find(button => (button.attributes('aria-label') ?? button.text()) === name)!
      .trigger('click')
    await flushPromises()
  }
  return { model, page, press, arrived }
}

test('a stored key stays after a failed look-up, until the user removes the file', async () => {
  vi.mocked(getFileUrl).mockRejectedValue(new Error())
  vi.mocked(chooseFiles).mockResolvedValue([invoice()])
  vi.mocked(uploadFile).mockResolvedValue(stored('k3'))
  const { model, page, press } = form('k1,k2')
  await press('选择附件')
  expect(model.value).toBe('k1,k2,k3')
  // Without the look-up the names of k1 and k2 are unknown, so numbered names stand in; k3 has the
  // name that came with its upload.
  expect(page.findAll('li').map(row => row.find('.name').text())).toEqual(['附件1', '附件2', '发票.pdf'])
  await press('删除附件1')
  expect(model.value).toBe('k2,k3')
})

test('two files with the same name are both stored, in the order in which they were chosen', async () => {
  vi.mocked(getFileUrl).mockResolvedValue([stored('k1')])
  vi.mocked(chooseFiles).mockResolvedValue([invoice(), invoice()])
  vi.mocked(uploadFile).mockResolvedValueOnce(stored('k2')).mockResolvedValueOnce(stored('k3'))
  const { model, page, press } = form('k1')
  await press('选择附件')
  expect(model.value).toBe('k1,k2,k3')
  expect(page.findAll('li')).toHaveLength(3)
})

test('a save waits for running uploads, and is refused after a failed one', async () => {
  vi.mocked(chooseFiles).mockResolvedValue([invoice()])
  vi.mocked(uploadFile).mockRejectedValueOnce(new Error())
  const { model, page, press, arrived } = form('k1')
  await press('选择附件')
  expect(model.value).toBe('k1')
  expect(page.text()).toContain('上传失败')
  expect(await arrived()).toBe(false)

  let arrive = (_file: ReturnType<typeof stored>) => {}
  // A promise runs its function at once, so `arrive` already holds `resolve` when the upload
  // begins.
  vi.mocked(uploadFile).mockReturnValueOnce(new Promise(resolve => (arrive = resolve)))
  await press('重试')
  // Not awaited yet: the upload ends only with the next line, so waiting here would never end.
  const saving = arrived()
  arrive(stored('k2'))
  await flushPromises()
  expect(model.value).toBe('k1,k2')
  expect(await saving).toBe(true)
})

test('removing a file stops its upload, and the file is never attached', async () => {
  vi.mocked(chooseFiles).mockResolvedValue([invoice()])
  let arrive = (_file: ReturnType<typeof stored>) => {}
  vi.mocked(uploadFile).mockReturnValueOnce(new Promise(resolve => (arrive = resolve)))
  const { model, press } = form('k1')
  await press('选择附件')
  await press('删除发票.pdf')
  expect(vi.mocked(uploadFile).mock.calls[0]![0].signal?.aborted).toBe(true)
  // The mock ignores the signal and answers all the same, which shows that a late answer changes
  // nothing.
  arrive(stored('k2'))
  await flushPromises()
  expect(model.value).toBe('k1')
})

test('photos get names of their own', async () => {
  vi.mocked(takePhoto).mockResolvedValue(new File(['x'], 'image.jpg', { type: 'image/jpeg' }))
  vi.mocked(uploadFile).mockResolvedValue(stored('k1'))
  await form().press('拍照')
  expect(vi.mocked(uploadFile).mock.calls[0]![0].file.name).toMatch(/^照片\d{8}-\d{6}\.jpg$/)
})
