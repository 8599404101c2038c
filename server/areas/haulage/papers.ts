import { fileOf, saveFile, withAddress } from '../../files'
import { page, refuse, route, type Call, type Fields } from '../../http'
import { users } from '../../people'
import { textIn } from '../../sent'
import { papers, papersOf, tellUser, vehicles, type Vehicle } from './tables'

// Identity papers and vehicles. Files are kept by their keys and answered with their addresses.

const withFiles = (call: Call, form: Fields, keys: string[]): Fields => ({
  ...form,
  ...Object.fromEntries(
    keys.map(key => {
      const file = fileOf(form[key])
      return [key, file ? withAddress(call, file) : null]
    }),
  ),
})

// --- Who they are

const cardPhotos = ['idCardFront', 'idCardBack']
const licensePhotos = ['driversLicenseHomepage', 'driversLicenseDeputypage']
const needed = {
  1: ['idCardNum', 'name', ...cardPhotos],
  2: [
    ...['idCardNum', 'name', ...cardPhotos, ...licensePhotos],
    ...['driversLicenseStart', 'driversLicenseEnd', 'quasiDrivingType'],
  ],
}

const roleIn = (sent: unknown): 1 | 2 => (Number(sent) === 1 ? 1 : 2)

route('GET', 'trans/attestationInfo/getAttestationInfo', call => {
  const found = papersOf(call.user.id, roleIn(call.query.driveType))
  if (!found) return { data: null }
  const { form, userId: _, ...record } = found
  return { data: { ...withFiles(call, form, [...cardPhotos, ...licensePhotos, 'qualification']), ...record } }
})

/** Nobody looks at papers here: complete ones pass by themselves. */
route('POST', 'trans/attestationInfo/doAuthentication', ({ user, body }) => {
  const driveType = roleIn(body.driveType)
  const former = papersOf(user.id, driveType)
  if (former?.certificationMark === 1) refuse('您已通过认证，无需重复提交')
  if (needed[driveType].some(key => !textIn(body[key]))) refuse('认证资料不完整，请补充后提交')
  if (!/^(\d{15}|\d{17}[\dXx])$/.test(textIn(body.idCardNum))) refuse('请输入正确的身份证号')
  const { id: _, certificationMark, certificationFailReason, ...form } = body
  const record = { userId: user.id, driveType, name: textIn(body.name), certificationMark: 1 as const, form }
  if (former) papers.change(former.id, record)
  else papers.add(record)
  users.change(user.id, { isCertified: 1 })
  tellUser(user.id, '认证通过', `您的${driveType === 1 ? '车主' : '司机'}认证已通过`)
})

// --- Photos that are read

/**
 * What a photo says. Letters in a picture can't be made out here: only what its file holds as text is, such as
 * "姓名:李强". Of any other photo nothing is recognised, and the form is filled in by hand.
 */
async function read(call: Call, labels: Record<string, string>) {
  const [photo] = call.files('file')
  if (!photo) refuse('请选择文件')
  const content = new Uint8Array(await photo.arrayBuffer())
  const text = new TextDecoder().decode(content)
  const found = Object.entries(labels).map(([key, label]) => [
    key,
    new RegExp(`${label}[:：]\\s*([^\\s;；]+)`).exec(text)?.[1] ?? '',
  ])
  return {
    storage: withAddress(call, saveFile(photo.name, photo.type, content)),
    result: Object.fromEntries(found) as Fields,
  }
}

route('POST', 'trans/attestationInfo/identifyIdCard', async call => ({
  data: await read(call, { name: '姓名', idNumber: '公民身份号码', address: '住址' }),
}))
route('POST', 'trans/attestationInfo/identifyDrivingLicense', async call => {
  const labels = { idcard: '证号', beginDate: '有效起始', endDate: '有效截止', quasiDriveType: '准驾车型' }
  const { storage, result } = await read(call, labels)
  return { data: { storage, result: { result } } }
})
route('POST', 'trans/vehicle/identifyDrivingLicense', async call => {
  const { storage, result } = await read(call, { vclN: '号牌号码', ownerName: '所有人' })
  return { data: { storage, result: { result } } }
})

// --- Vehicles, each its owner's alone

const vehiclePhotos = [
  ...['drivingLicenseFront', 'drivingLicenseBack', 'drivingLicenseDeputypage'],
  ...['transportCertificate', 'peopleVehiclePhoto', 'proofOfAffiliation'],
]
const mine = ({ user, params, body }: Call): Vehicle => {
  const vehicle = vehicles.get(params.id ?? body.id)
  return vehicle?.userId === user.id ? vehicle : refuse('车辆不存在')
}
const viewOf = (call: Call, { id, form }: Vehicle) => ({ ...withFiles(call, form, vehiclePhotos), id })

function vehicleIn({ user, body }: Call, former?: Vehicle) {
  const { id: _, ...form } = body
  const licensePlateNum = textIn(form.licensePlateNum) || refuse('请输入车牌号码')
  const isKnown = vehicles.find(each => each.licensePlateNum === licensePlateNum && each.id !== former?.id)
  if (isKnown) refuse(`车辆${licensePlateNum}已登记`)
  return { userId: user.id, licensePlateNum, form }
}

route('GET', 'trans/vehicle/list', call => {
  const own = vehicles.filter(({ userId }) => userId === call.user.id).reverse()
  return page(own, call.query, each => viewOf(call, each))
})
route('GET', 'trans/vehicle/:id{[0-9]+}', call => ({ data: viewOf(call, mine(call)) }))
route('POST', 'trans/vehicle', call => ({ data: vehicles.add(vehicleIn(call)).id }))
route('PUT', 'trans/vehicle', call => {
  const former = mine(call)
  vehicles.change(former.id, vehicleIn(call, former))
})
route('DELETE', 'trans/vehicle/:id{[0-9]+}', call => void vehicles.remove(mine(call).id))
