/*
 * Checks how values of many shapes are reduced to stored files and joined keys, how a document's
 * fields are searched for them, and how names and sizes are turned into kinds and texts.
 */
import { expect, test } from 'vitest'
import { fileKind, filesIn, filesOfDocument, keysText, sizeText } from './files'

// Texts are split at commas and trimmed, and empty or repeated keys drop out, so "k1, k2,,k1"
// leaves k1 and k2. Equal file names don't matter, as the key alone decides.
test.each([
  ['k1, k2,,k1', 'k1,k2'],
  ['["k1","k2"]', 'k1,k2'],
  ['[{"fileKey":"k1"}]', 'k1'],
  [
    [
      { fileKey: 'k1', fileName: '发票.pdf' },
      { fileKey: 'k2', fileName: '发票.pdf' },
    ],
    'k1,k2',
  ],
  [{ fileKey: 'k1' }, 'k1'],
  [[{ fileKey: 17 }, { fileKey: 18 }], '17,18'],
  [null, ''],
  ['[unreadable', ''],
])('%j holds the keys "%s"', (value, keys) => {
  expect(keysText(value)).toBe(keys)
})

test('a file is read under all field names that replies use, and may have an address in place of a key', () => {
  expect(
    filesIn([{ fileKey: 'k1', originalName: '磅单.jpg', fileSize: '2048' }, { path: 'a/b.pdf' }]),
  ).toEqual([
    { fileKey: 'k1', name: '磅单.jpg', url: '', size: 2048 },
    { fileKey: '', name: '', url: 'a/b.pdf', size: 0 },
  ])
})

// An empty fileList ends the search even beside a fileKey, while an empty storages doesn't. Files
// with only an address give way to a later name that has keys.
test.each<[object, string[]]>([
  [{ annex: 'k1,https://files.example.com/b.pdf' }, ['k1', 'https://files.example.com/b.pdf']],
  [{ receipts: [{ fileName: '凭证', url: 'a.pdf' }] }, ['a.pdf']],
  [{ storages: [], attachmentIds: 'k1,k2' }, ['k1', 'k2']],
  [{ fileList: [], fileKey: 'k1' }, []],
  [{ files: [{ url: 'a.pdf' }], fileKeys: 'k1' }, ['k1']],
  [{ reason: '无附件' }, []],
])('%j has the files %j', (doc, keys) => {
  expect(filesIn(filesOfDocument(doc)).map(({ fileKey, url }) => fileKey || url)).toEqual(keys)
})

// The ending may be followed by a query, so .jpg counts here and the .doc inside the query
// doesn't.
test.each([
  ['合同.PDF', 'pdf'],
  ['表.v2.xls', 'table'],
  ['https://files.example.com/a.jpg?sign=b.doc', 'picture'],
  ['无后缀', 'other'],
])('%s is of kind %s', (name, kind) => expect(fileKind(name)).toBe(kind))

test.each([
  [0, ''],
  [1023, '1023B'],
  [1536, '1.5KB'],
  [1048576, '1.0MB'],
])('%i bytes read "%s"', (size, text) => expect(sizeText(size)).toBe(text))
