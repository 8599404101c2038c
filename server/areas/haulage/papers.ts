/*
 * Keeps users' identity papers and vehicles, and searches uploaded photos for values that can
 * prefill their forms. What a client sends is stored nearly whole as a form, beside a few fields
 * that the server sets or looks up itself. Replies go through withFiles, which turns the photo
 * keys of a form into addresses. Vehicle routes that name a single vehicle pass through ownVehicle
 * first, which checks the owner.
 */
import { fileOf, saveFile, withAddress } from '../../files'
import { page, refuse, route, type Call, type Fields } from '../../http'
import { users } from '../../people'
import { textIn } from '../../input'
import { papers, papersOf, tellUser, vehicles, type Vehicle } from './tables'

// Identity papers and vehicles. Records store the keys of their photos, replies have the photos' addresses.

const withFiles = (call: Call, form: Fields, keys: string[]): Fields => ({
  ...form,
  ...Object.fromEntries(
    keys.map(key => {
      // A listed photo that is missing or unknown becomes null, so the reply has a value under
      // each listed key.
      const file = fileOf(form[key])
      return [key, file ? withAddress(call, file) : null]
    }),
  ),
})

// --- Identity papers

const cardPhotos = ['idCardFront', 'idCardBack']
const licensePhotos = ['driversLicenseHomepage', 'driversLicenseDeputypage']
/** The fields that an owner (1) and a driver (2) must fill in. */
const requiredFields = {
  1: ['idCardNum', 'name', ...cardPhotos],
  2: [
    ...['idCardNum', 'name', ...cardPhotos, ...licensePhotos],
    ...['driversLicenseStart', 'driversLicenseEnd', 'quasiDrivingType'],
  ],
}

/**
 * Anything other than 1 counts as a driver, including a missing value.
 */
const roleIn = (sent: unknown): 1 | 2 => (Number(sent) === 1 ? 1 : 2)

route('GET', 'trans/attestationInfo/getAttestationInfo', call => {
  const ownPapers = papersOf(call.user.id, roleIn(call.query.driveType))
  if (!ownPapers) return { data: null }
  const { form, userId: _, ...record } = ownPapers
  // The record comes after the form, so that the server's values win over fields of the same name
  // that a user sent.
  return { data: { ...withFiles(call, form, [...cardPhotos, ...licensePhotos, 'qualification']), ...record } }
})

/** Stores identity papers. They count as checked at once: on this server nobody looks at them. */
route('POST', 'trans/attestationInfo/doAuthentication', ({ user, body }) => {
  const driveType = roleIn(body.driveType)
  const former = papersOf(user.id, driveType)
  // Owner and driver papers are separate records, so passing as one doesn't block applying as the
  // other.
  if (former?.certificationMark === 1) refuse('您已通过认证，无需重复提交')
  if (requiredFields[driveType].some(key => !textIn(body[key]))) refuse('认证资料不完整，请补充后提交')
  // Accepts 15 digits, or 17 digits followed by a digit or X. It checks the form of the number
  // only.
  if (!/^(\d{15}|\d{17}[\dXx])$/.test(textIn(body.idCardNum))) refuse('请输入正确的身份证号')
  // Takes out the fields that a client must not set, so they never reach the stored form.
  const { id: _, certificationMark, certificationFailReason, ...form } = body
  const record = { userId: user.id, driveType, name: textIn(body.name), certificationMark: 1 as const, form }
  // Sending papers again replaces the earlier record instead of adding a second one for the same
  // role.
  if (former) papers.change(former.id, record)
  else papers.add(record)
  users.change(user.id, { isCertified: 1 })
  tellUser(user.id, '认证通过', `您的${driveType === 1 ? '车主' : '司机'}认证已通过`)
})

// --- Recognition of texts in photos

/**
 * Stores a photo and looks for labelled values in it. This server can't read pictures: it only finds values
 * that stand in the file as text, such as "姓名:李强". Users fill in the rest themselves.
 */
async function recognise(call: Call, labels: Record<string, string>) {
  const [photo] = call.files('file')
  if (!photo) refuse('请选择文件')
  const content = new Uint8Array(await photo.arrayBuffer())
  const text = new TextDecoder().decode(content)
  // Takes what follows the label and a colon, up to a space or semicolon: "姓名: 李强;" gives 李强. A
  // label that isn't found gives an empty text. Labels go into the pattern as they are, so they
  // must not contain special characters.
  const values = Object.entries(labels).map(([key, label]) => [
    key,
    new RegExp(`${label}[:：]\\s*([^\\s;；]+)`).exec(text)?.[1] ?? '',
  ])
  // The photo is stored even when no value was found in it.
  return {
    storage: withAddress(call, saveFile(photo.name, photo.type, content)),
    result: Object.fromEntries(values) as Fields,
  }
}

route('POST', 'trans/attestationInfo/identifyIdCard', async call => ({
  data: await recognise(call, { name: '姓名', idNumber: '公民身份号码', address: '住址' }),
}))
route('POST', 'trans/attestationInfo/identifyDrivingLicense', async call => {
  const labels = { idcard: '证号', beginDate: '有效起始', endDate: '有效截止', quasiDriveType: '准驾车型' }
  const { storage, result } = await recognise(call, labels)
  // The values are nested one level deeper here than in the reply for identity cards.
  return { data: { storage, result: { result } } }
})
route('POST', 'trans/vehicle/identifyDrivingLicense', async call => {
  const { storage, result } = await recognise(call, { vclN: '号牌号码', ownerName: '所有人' })
  return { data: { storage, result: { result } } }
})

// --- Vehicles: only their owner can see and change them

const vehiclePhotos = [
  ...['drivingLicenseFront', 'drivingLicenseBack', 'drivingLicenseDeputypage'],
  ...['transportCertificate', 'peopleVehiclePhoto', 'proofOfAffiliation'],
]
const ownVehicle = ({ user, params, body }: Call): Vehicle => {
  // The id comes from the path when reading or deleting, and from the body when changing.
  const vehicle = vehicles.get(params.id ?? body.id)
  return vehicle?.userId === user.id ? vehicle : refuse('车辆不存在')
}
const viewVehicle = (call: Call, { id, form }: Vehicle) => ({ ...withFiles(call, form, vehiclePhotos), id })

function vehicleIn({ user, body }: Call, former?: Vehicle) {
  const { id: _, ...form } = body
  const licensePlateNum = textIn(form.licensePlateNum) || refuse('请输入车牌号码')
  // A plate may be registered once among all users. The vehicle being changed is left out of the
  // search, since otherwise saving it with the same plate would be refused.
  const sameVehicle = vehicles.find(
    vehicle => vehicle.licensePlateNum === licensePlateNum && vehicle.id !== former?.id,
  )
  if (sameVehicle) refuse(`车辆${licensePlateNum}已登记`)
  return { userId: user.id, licensePlateNum, form }
}

route('GET', 'trans/vehicle/list', call => {
  const rows = vehicles.filter(({ userId }) => userId === call.user.id).reverse()
  return page(rows, call.query, vehicle => viewVehicle(call, vehicle))
})
route('GET', 'trans/vehicle/:id{[0-9]+}', call => ({ data: viewVehicle(call, ownVehicle(call)) }))
route('POST', 'trans/vehicle', call => ({ data: vehicles.add(vehicleIn(call)).id }))
route('PUT', 'trans/vehicle', call => {
  // Ownership is checked before the new data, and the former vehicle is what vehicleIn needs to
  // tell it from a duplicate.
  const former = ownVehicle(call)
  vehicles.change(former.id, vehicleIn(call, former))
})
// ownVehicle refuses before remove is reached, and void keeps the result of remove out of the
// reply.
route('DELETE', 'trans/vehicle/:id{[0-9]+}', call => void vehicles.remove(ownVehicle(call).id))
