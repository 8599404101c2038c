/*
 * Each function sends its own request and keeps nothing between calls. Lists go through `getRows`
 * or `getList`, which turn a reply without rows into an empty array. Only the counters and the
 * address book are reshaped before the caller gets them.
 */
import { figureOf } from '@/common/json'
import { mainClient, quietClient, type Data } from '@/common/request'
import { getList, getRows } from './requests'

// What the workbench itself asks for: counters, messages, the address book, versions, and codes by SMS.

export interface SubscriptCounts {
  unapprovedCount?: number
  initQueClarCount?: number
  salesDailyCount?: number
  unreadEngineeringReports?: number
  unreadTestReports?: number
}
export interface Message {
  id: number
  msgContent: string
  createTime: string
  /** 0 unread, 1 read. */
  readStatus: number
  msgUrl: string
}
export interface CarouselEntry {
  /** "1" a picture banner, "2" a text notice. */
  noticeType: string
  imageFileStorage?: { url: string }
  linkAddress?: string
  titleText?: string
}
export interface Contact {
  nickName: string
  phonenumber?: string
}
export interface ContactGroup {
  letter: string
  list: Contact[]
}

/**
 * Uses the quiet client, so a failure shows no notice, but the promise still rejects.
 */
export async function getSubscriptNum(): Promise<SubscriptCounts> {
  const { data } = await quietClient.get<Data<SubscriptCounts | undefined>>('app/sysUser/getSubscriptNum')
  // A reply without data gives an empty object, so a caller must expect any counter to be missing.
  return Object.fromEntries(Object.entries(data ?? {}).map(([name, count]) => [name, figureOf(count)]))
}
/**
 * `msgType` comes after the spread, so `page` can't override it.
 */
export const getMessageList = (page: { pageNum: number; pageSize: number }) =>
  getRows<Message>('message/detail/list', { ...page, msgType: '3' })
export const updateMessage = (id: number) => mainClient.putJson('message/detail', { id, readStatus: 1 })
export const messageAllRead = () => mainClient.get('message/detail/messageAllRead', { msgType: 'app' })
export const setMsgIsRead = (id: unknown) => mainClient.putForm('app/login/setMsgIsRead', { id })
/**
 * `getList` requests a second page only if the total exceeds the rows received or, without a
 * total, if all 3000 came.
 */
export const getCarouselImageList = () =>
  getList<CarouselEntry>('app/login/carouselImageList', { pageNum: 1, pageSize: 3000, showStatus: '1' })
export const checkAppVersion = (clientType: string) =>
  mainClient.get<Data<{ versionCode: string; content: string }>>('datamanager/version/getVersion', {
    clientType,
  })
/** With `checkingType` 1 the server refuses a number that belongs to no user. */
export const getPhoneCaptcha = (telPhone: string, checkingType?: 1) =>
  mainClient.get('app/login/getPhoneCaptcha', { checkingType, telPhone })
/**
 * The query names no `pageSize`, so `getList` sends a single request and takes its rows as the
 * whole book.
 */
export async function addressBook(searchStr?: string): Promise<ContactGroup[]> {
  const groups = await getList<ContactGroup>('app/addressBook/list', { searchStr })
  // `||` also skips an empty name: a contact with `nickName` '' and a phone number is listed under
  // the number, and one with neither under '-'.
  return groups.map(({ letter, list }) => ({
    letter: letter ?? '',
    list: (list ?? []).map(contact => ({
      ...contact,
      nickName: contact.nickName || contact.phonenumber || '-',
    })),
  }))
}
