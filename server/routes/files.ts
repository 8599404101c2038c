import { contentOf, fileOf, filesOf, saveUpload, withAddress } from '../files'
import { api, refuse, route, type Call } from '../http'

async function receive(call: Call) {
  const sent = [...call.files('file'), ...call.files('files')]
  if (!sent.length) refuse('请选择文件')
  return (await Promise.all(sent.map(saveUpload))).map(file => withAddress(call, file))
}

for (const path of ['common/upload', 'common/uploadReturnUrl', 'common/uploadSingle/returnUrl']) {
  route('POST', path, async call => ({ data: (await receive(call))[0] }))
}
for (const path of ['common/uploadMulti/returnUrl', 'datamanager/seal/upload']) {
  route('POST', path, async call => ({ data: await receive(call) }))
}

route('GET', 'common/getByFileKeys/returnUrl', call => ({
  data: filesOf(call.query.fileKeys ?? '').map(file => withAddress(call, file)),
}))

route('PUT', 'datamanager/contract/lookFile', call => ({
  data: withAddress(call, fileOf(call.body.fileKey ?? call.query.fileKey) ?? refuse('文件不存在')),
}))

// Opened as an address, without a session: the key is the right to read. Nothing stored runs as a page of ours.
api.get('/common/download', context => {
  const file = fileOf(context.req.query('fileKey'))
  const content = file && contentOf(file)
  if (!content) return context.text('文件不存在', 404)
  const isPdf = file.type === 'application/pdf'
  const isShown = isPdf || /^image\/(png|jpeg|gif|webp|bmp)$/.test(file.type)
  return context.body(content as Uint8Array<ArrayBuffer>, 200, {
    'content-type': isShown ? file.type : 'application/octet-stream',
    'content-disposition': `${isShown ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.fileName)}`,
    // A browser's own PDF viewer doesn't open in a sandbox.
    ...(!isPdf && { 'content-security-policy': "sandbox; default-src 'none'" }),
    'x-content-type-options': 'nosniff',
  })
})
