import { layDocuments } from './seed/documents'
import { layPeople } from './seed/people'
import { layPrices } from './seed/prices'

/** A company with people and a working week behind it. */
export function laySampleData(): void {
  layPeople()
  layDocuments()
  layPrices()
}

export const signInHint = () =>
  process.env.SMS_CODE
    ? `用手机号 13800000001（林晓，员工）或 13800000011（马强，司机）登录，验证码 ${process.env.SMS_CODE}`
    : '用手机号 13800000001（林晓，员工）或 13800000011（马强，司机）登录，验证码会显示在这里'
