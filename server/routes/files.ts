import { contentOf, fileOf, filesOf, saveUpload, withAddress } from '../files'
import { api, refuse, route, type Call } from '../http'

async function saveUploads(call: Call) {
  const uploads = [...call.files('file'), ...call.files('files')]
  if (!uploads.length) refuse('请选择文件')
  return (await Promise.all(uploads.map(saveUpload))).map(file => withAddress(call, file))
}

for (const path of ['common/upload', 'common/uploadReturnUrl', 'common/uploadSingle/returnUrl']) {
  route('POST', path, async call => ({ data: (await saveUploads(call))[0] }))
}
for (const path of ['common/uploadMulti/returnUrl', 'datamanager/seal/upload']) {
  route('POST', path, async call => ({ data: await saveUploads(call) }))
}

route('GET', 'common/getByFileKeys/returnUrl', call => ({
  data: filesOf(call.query.fileKeys ?? '').map(file => withAddress(call, file)),
}))

route('PUT', 'datamanager/contract/lookFile', call => ({
  data: withAddress(call, fileOf(call.body.fileKey ?? call.query.fileKey) ?? refuse('文件不存在')),
}))

// The browser opens these addresses without a session: whoever knows the key may read the file. The headers
// make sure that no uploaded file runs as a page of the app.
api.get('/common/download', context => {
  const file = fileOf(context.req.query('fileKey'))
  const content = file && contentOf(file)
  if (!content) return context.text('文件不存在', 404)
  const isPdf = file.type === 'application/pdf'
  const isShown = isPdf || /^image\/(png|jpeg|gif|webp|bmp)$/.test(file.type)
  return context.body(content as Uint8Array<ArrayBuffer>, 200, {
    'content-type': isShown ? file.type : 'application/octet-stream',
    'content-disposition': `${isShown ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.fileName)}`,
    // Browsers show no PDF file in a sandbox.
    ...(!isPdf && { 'content-security-policy': "sandbox; default-src 'none'" }),
    'x-content-type-options': 'nosniff',
  })
})
