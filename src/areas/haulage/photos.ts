import { fileKeys, filesIn, type Picture, type StoredFile } from '@/common/files'

/** A photo of a paper or a truck: a stored one comes with its address, a new one is held by its key. */
export type Photo = string | (Picture & StoredFile)[]

/** Those that the server reads have a path of their own. */
export const photo = {
  kind: 'pictures',
  count: 1,
  storesKeys: true,
  path: 'common/upload',
  size: 'paper',
} as const

const each = <Doc extends object>(doc: Doc, keys: readonly (keyof Doc)[], held: (value: unknown) => Photo) =>
  ({ ...doc, ...Object.fromEntries(keys.map(key => [key, held(doc[key])])) }) as Doc

/** The record as its form holds it. */
export const withPhotos = <Doc extends object>(record: Doc, keys: readonly (keyof Doc)[]) =>
  each(record, keys, value => filesIn(value).slice(0, 1) as Photo)
/** The same as it is sent. */
export const withKeys = <Doc extends object>(doc: Doc, keys: readonly (keyof Doc)[]) =>
  each(doc, keys, value => fileKeys(value)[0] ?? '')
