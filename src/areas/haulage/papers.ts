/*
 * Holds the certification of a vehicle's owner or a driver: which form opens, what it asks, how it
 * is sent and how the result reads. `openPapers` looks up what is on file and leads to the form or
 * to photographing the ID card. What was read on that card is stored per role, and `papersOf`
 * starts an empty form with it. Stored papers are converted when loaded and converted back when
 * sent, so the two directions have to match.
 */
import { get, send } from '@/api/requests'
import { checkIdCard, idCardIn } from '@/common/checks'
import { valuesOf } from '@/common/json'
import { isSame } from '@/common/options'
import { report } from '@/common/request'
import { isBefore } from '@/components/fields/fields'
import { recordName, useKept } from '@/composables/useKept'
import { getStorage, setStorage } from '@/device/storage'
import type { Id, Page, Section, Tag } from '@/documents/shapes'
import { open, showToast, unlessLeft, withLoading } from '@/host'
import { useSession } from '@/store/session'
import { photo, withKeys, withPhotos, type Photo } from './photos'

/** 1 a vehicle's owner, 2 a driver. */
export type Role = 1 | 2

interface Papers {
  id?: Id
  driveType: Role
  idCardNum: string
  name: string
  idCardFront: Photo
  idCardBack: Photo
  driversLicenseHomepage: Photo
  driversLicenseDeputypage: Photo
  qualification: Photo
  quasiDrivingType: string
  driversLicenseStart: string
  driversLicenseEnd: string
  /** Whether the licence ends at all. */
  validity: string
  /** 0 being looked at, 1 passed, 2 refused. */
  certificationMark?: Id
  certificationFailReason?: string
}

const forms: Record<Role, string> = { 1: '/pages/auth/verify', 2: '/pages/auth/driver' }
export const titles: Record<Role, string> = { 1: '车主认证', 2: '司机认证' }

/**
 * With nothing on file the reply has no `id`, hence the Partial; `openPapers` and the form's
 * `load` both decide by that id.
 */
const onFile = (driveType: Role) =>
  get<Partial<Papers>>('trans/attestationInfo/getAttestationInfo', { driveType })

/** The form of a role; whoever has nothing on file yet photographs the ID card first. */
export async function openPapers(role: Role): Promise<void> {
  // Without a result nobody can tell whether papers are on file, so neither screen is opened.
  const found = await unlessLeft(withLoading('加载中...', onFile(role)).catch(report))
  if (!found) return
  // The entry numbers the two the other way round.
  if (found.id) await open(forms[role])
  else await open('/pages/auth/index', { type: role === 2 ? 1 : 2 })
}
export const formOf = (role: Role) => forms[role]

// --- What was read on the ID card before the form opened; the phone keeps it until the papers are sent

type CardRead = Pick<Papers, 'idCardFront' | 'idCardNum' | 'name'>
/**
 * One entry per role, so that an application as owner and one as driver don't overwrite each
 * other's card.
 */
const cardKey = (role: Role) => `idCard:${role}`
const readCard = (role: Role) => getStorage<CardRead>(cardKey(role)) || {}
/**
 * Called without a card it overwrites the stored one with nothing, which is how the form clears it
 * after sending.
 */
export function keepCard(role: Role, card?: CardRead) {
  setStorage(cardKey(role), card)
  // In a form that was begun before, it replaces what was typed there.
  const { found, keep } = useKept<Partial<Papers>>(recordName(forms[role], role))
  // Only `writing` is merged, with the card's values last so that they win; the rest of the draft
  // stays. Where no draft exists none is made, as `load` takes the card from storage then.
  if (found) keep({ ...found, writing: { ...found.writing, ...valuesOf(card) } })
}

// --- The form

const files = [
  'idCardFront',
  'idCardBack',
  'driversLicenseHomepage',
  'driversLicenseDeputypage',
  'qualification',
] as const

/**
 * The end date that is sent for a licence without an end. `withValidity` recognises it again when
 * the record comes back, so both have to use the same value.
 */
const endless = '2099-12-31'
/**
 * Splits one stored date into the two fields of the form. '2099-12-31 00:00:00' gives 长期 and an
 * empty date, '2030-05-01' gives 有截止日期 and keeps the date. An empty end leaves both empty, so the
 * required choice is still to be made.
 */
const withValidity = (end = '') =>
  end.startsWith(endless) || end === '长期'
    ? { validity: '长期', driversLicenseEnd: '' }
    : { validity: end ? '有截止日期' : '', driversLicenseEnd: end }

const classes =
  'A3 C1M C1E C1D B2E B2D B1B2 B1 A1 A2E A2D A2A3E A2A3 A1E A1D A1A2E A1A2D A1A2 A2 C1 B2'.split(' ')

interface LicenseRead {
  idcard?: string
  beginDate?: string
  endDate?: string
  quasiDriveType?: string
}
/** Somebody else's licence is not taken over. */
function licenseFills(read: LicenseRead | string, { idCardNum }: Papers): Partial<Papers> {
  // A reply of plain text has no fields to take over.
  if (typeof read === 'string') return {}
  const { idcard, beginDate, endDate, quasiDriveType } = read
  // The numbers are compared only when both are known. An ID number may end in X, so '…12x' and
  // '…12X' have to count as the same.
  if (idcard && idCardNum && idcard.toUpperCase() !== idCardNum.trim().toUpperCase()) {
    showToast('驾驶证信息与身份证信息不一致')
    // Emptying the photo makes the required row ask for another one. Dates and class are left as
    // they were.
    return { driversLicenseHomepage: '' }
  }
  // Only what was read is filled in; a value that is missing leaves the field as it is. An end
  // date sets `validity` too, since the date's row shows only for 有截止日期.
  return {
    ...(beginDate && { driversLicenseStart: beginDate }),
    ...(endDate && withValidity(endDate)),
    ...(quasiDriveType && { quasiDrivingType: quasiDriveType }),
  }
}

/**
 * Decides which rows and sections an owner never sees. It relies on `load` setting `driveType`
 * from the role, for a new form as well as for a stored record.
 */
const isDriver = ({ driveType }: Papers) => driveType === 2

const photos: Section<Papers> = {
  title: '资质上传',
  rows: [
    {
      ...photo,
      key: 'idCardFront',
      label: '身份证正面',
      required: '请上传身份证正面照片',
      path: 'trans/attestationInfo/identifyIdCard',
      // What couldn't be read is left out instead of being returned empty, so it doesn't wipe what
      // was typed.
      fills: ({ idNumber, name }: { idNumber?: string; name?: string }) => ({
        ...(idNumber && { idCardNum: idNumber }),
        ...(name && { name }),
      }),
    },
    { ...photo, key: 'idCardBack', label: '身份证反面', required: '请上传身份证反面照片' },
    {
      ...photo,
      key: 'driversLicenseHomepage',
      label: '驾驶证主页',
      required: '请上传驾驶证主页照片',
      when: isDriver,
      path: 'trans/attestationInfo/identifyDrivingLicense',
      fills: licenseFills,
    },
    {
      ...photo,
      key: 'driversLicenseDeputypage',
      label: '驾驶证副页',
      required: '请上传驾驶证副页照片',
      when: isDriver,
    },
    { ...photo, key: 'qualification', label: '从业资格证', when: isDriver },
  ],
}
const person = (who: string): Section<Papers> => ({
  rows: [
    {
      key: 'idCardNum',
      label: '身份证号',
      kind: 'text',
      required: '请输入身份证号',
      fills: (idCardNum: string) => ({ idCardNum: idCardIn(idCardNum) }),
      checks: ({ idCardNum }) => [[checkIdCard(idCardNum), '请输入正确的身份证号']],
    },
    { key: 'name', label: `${who}姓名`, kind: 'text', max: 20, required: `请输入${who}姓名` },
  ],
})
const isPassed = ({ certificationMark }: Papers) => isSame(certificationMark, 1)
const license: Section<Papers> = {
  when: isDriver,
  rows: [
    {
      key: 'driversLicenseStart',
      label: '驾驶证开始时间',
      kind: 'date',
      required: '请选择驾驶证开始时间',
    },
    {
      key: 'validity',
      label: '驾驶证有效期',
      kind: 'radio',
      required: '请选择驾驶证结束时间',
      options: ['长期', '有截止日期'],
      // Once the papers have passed, the choice gives way to plain text: the next row for 长期, or
      // the date itself in the row after it.
      when: papers => !isPassed(papers),
    },
    {
      label: '驾驶证结束时间',
      value: 'validity',
      when: papers => isPassed(papers) && papers.validity === '长期',
    },
    {
      key: 'driversLicenseEnd',
      label: '驾驶证结束时间',
      kind: 'date',
      // The bound follows the start date as it stands. The check below also catches an end that
      // was chosen first and then overtaken by a later start.
      min: ({ driversLicenseStart }) => driversLicenseStart,
      checks: ({ driversLicenseStart, driversLicenseEnd }) => [
        [!isBefore(driversLicenseEnd, driversLicenseStart), '驾驶证结束时间不能早于开始时间'],
      ],
      when: ({ validity }) => validity === '有截止日期',
      required: '请选择驾驶证结束时间',
    },
    {
      key: 'quasiDrivingType',
      label: '准驾车型',
      kind: 'choice',
      placeholder: '请选择准驾车型',
      required: '请输入准驾车型',
      options: classes,
    },
  ],
}

/**
 * The mark is used as an index: '2' becomes 2 and gives 未通过, a missing one counts as 0. A mark
 * outside the list finds no entry and falls back to 未认证 without a tone.
 */
const stateOf = ({ certificationMark }: Papers): Tag =>
  [
    { label: '未认证', tone: 'info' } as const,
    { label: '已通过', tone: 'good' } as const,
    { label: '未通过', tone: 'bad' } as const,
  ][Number(certificationMark ?? 0)] ?? { label: '未认证' }

export const papersOf = (role: Role): Page<Papers> => ({
  title: titles[role],
  load: async () => {
    const found = await onFile(role)
    // A new form starts with what was read on the card, or empty without one. It gets no `id`,
    // which keeps the section with the state hidden.
    if (!found.id) return { ...readCard(role), driveType: role } as Papers
    // The order matters: the split validity replaces the stored end date, and the role asked for
    // replaces whatever `driveType` the reply holds.
    const record = { ...found, ...withValidity(found.driversLicenseEnd), driveType: role } as Papers
    return withPhotos(record, files)
  },
  // Gives false until the papers have passed, so refused ones can be corrected and sent again.
  closed: papers => isPassed(papers) && '已通过认证，资料不能再修改',
  sections: [
    {
      when: ({ id }) => id,
      rows: [
        { label: '认证申请', value: papers => stateOf(papers).label, tone: papers => stateOf(papers).tone },
        {
          label: '未通过原因',
          value: 'certificationFailReason',
          tone: () => 'bad',
          when: ({ certificationMark }) => isSame(certificationMark, 2),
        },
      ],
    },
    person(role === 1 ? '车主' : '司机'),
    photos,
    license,
    {
      notes: [
        `1. 请上传真实信息，该信息仅用于核实身份，不会出现任何泄密${role === 1 ? '' : '，请放心上传'}`,
        '2. 请确保上传的图片无任何遮挡，方便审核人员快速审核',
      ],
    },
  ],
  actions: [
    {
      label: role === 1 ? '提交申请' : '提交审核',
      question: '确定要提交审核吗？',
      // `validity` exists only in the form and is taken out here. For a driver it travels as the
      // end date: 长期 sends '2099-12-31', whatever date is still held in the hidden field.
      async run({ validity, ...papers }) {
        const driversLicenseEnd = validity === '长期' ? endless : papers.driversLicenseEnd
        // The driver's end date is spread last to replace the one among the papers. `withKeys`
        // reduces each photo to its key, or to '' where there is none.
        await send('POST trans/attestationInfo/doAuthentication', {
          ...withKeys(papers, files),
          ...(role === 2 && { driversLicenseEnd }),
        })
        // Reached only when sending has succeeded; after a failure the card is still there for the
        // next try. The user's data is then reloaded without waiting, so a failure there is
        // reported and doesn't undo the submission.
        keepCard(role)
        // Loads can be taken from now on.
        useSession().loadUserInfo().catch(report)
      },
      waiting: '提交中...',
      done: '提交成功',
    },
  ],
  leave: `/pages/auth/progress?driveType=${role}`,
})

export async function resultOf(role: Role) {
  // The mark picks the entry below, a missing one counting as 0. The reason defaults to '' so that
  // a refusal without one still has a text.
  const { certificationMark, certificationFailReason = '' } = await onFile(role)
  return [
    { title: '提交成功', text: '资料正在审核中，请耐心等待', isBad: false },
    { title: '认证成功', text: '', isBad: false },
    { title: '认证失败', text: certificationFailReason, isBad: true },
  ][Number(certificationMark ?? 0)]!
}
