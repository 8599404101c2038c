/** The main people of the sample company, with the phone numbers for their logins. */
export const phones = {
  林晓: '13800000001',
  周明: '13800000002',
  陈静: '13800000003',
  赵磊: '13800000004',
  孙悦: '13800000005',
  吴刚: '13800000006',
  郑华: '13800000007',
  王伟: '13800000008',
  王伟明: '13800000009',
  刘洋: '13800000010',
  马强: '13800000011',
  胡远: '13800000012',
  何平: '13800000013',
}
export type Person = keyof typeof phones
