import { openSheet } from '@/documents/sheet'

/** Shows the files of a contract in a sheet. */
export const showContractFiles = (load: () => unknown, { viewed = true } = {}) =>
  openSheet<{ files: unknown }>({
    title: '合同附件',
    readonly: true,
    initial: async () => ({ files: await load() }),
    sections: [{ rows: [{ value: 'files', kind: 'files', viewed, none: '暂无数据' }] }],
  })
