/*
 * Describes the list of vehicles and the form that adds or changes one. The list opens the form
 * with an id, and whether the record has an `id` decides the form's title, its wording and the
 * request that saves it. Photos are turned into file lists when loaded and back into keys when
 * sent. The form also uses the list's own request to fetch the newest vehicles.
 */
import { getById, getRows, path, send } from '@/api/requests'
import { checkCardId, plateIn } from '@/common/checks'
import type { Id, List, Page } from '@/documents/shapes'
import { open } from '@/host'
import { photo, withKeys, withPhotos, type Photo } from './photos'

interface Vehicle {
  /**
   * Missing until the vehicle has been stored; this alone separates adding from changing.
   */
  id?: Id
  licensePlateColor: string
  licensePlateNum: string
  energyType: string
  transportCertificateNum: string
  vehicleOwner: string
  yearInspectEffective: string
  /**
   * In the form each photo is a list of at most one file, and in the request a single key. A new
   * photo field has to be named in `photos` as well, or it is converted in neither direction.
   */
  drivingLicenseFront: Photo
  drivingLicenseBack: Photo
  drivingLicenseDeputypage: Photo
  transportCertificate: Photo
  peopleVehiclePhoto: Photo
  proofOfAffiliation: Photo
}

const form = '/pages/mine/cardetial'

export const vehicles: List<Vehicle> = {
  title: '车辆管理',
  empty: '暂无车辆',
  pageSize: 10,
  request: query => getRows('trans/vehicle/list', query),
  heading: 'licensePlateNum',
  aside: 'vehicleOwner',
  rows: [
    {
      // Empty parts are dropped first, so the bar stands only between two values: '黄色 | 天然气', but
      // just '黄色' when the energy type is missing.
      value: ({ licensePlateColor, energyType }) =>
        [licensePlateColor, energyType].filter(Boolean).join(' | '),
    },
  ],
  // The type allows a missing id for the form's sake; rows of this list come from the server and
  // are taken to have one.
  open: ({ id }) => open(form, { id: id! }),
  swiped: [
    {
      label: '删除',
      danger: true,
      question: '确认删除该车辆？',
      run: ({ id }) => send(`DELETE ${path`trans/vehicle/${id!}`}`),
      done: '删除成功',
    },
  ],
}

const photos = [
  'drivingLicenseFront',
  'drivingLicenseBack',
  'drivingLicenseDeputypage',
  'transportCertificate',
  'peopleVehiclePhoto',
  'proofOfAffiliation',
] as const

/**
 * The verb for button, question, waiting text and notice, so that the four agree.
 */
const saving = ({ id }: Vehicle) => (id ? '修改' : '保存')

export const vehicle: Page<Vehicle> = {
  title: ({ id }) => (id ? '车辆详情' : '添加车辆'),
  // The stored photos have to become file lists before the form shows them; `withKeys` undoes this
  // on saving.
  load: async id => withPhotos(await getById<Vehicle>('trans/vehicle', id), photos),
  // The first ten vehicles, through the same request as the list. The `!` is there because a
  // `List` needn't have a request, though this one does.
  newestRecords: async () => (await vehicles.request!({ pageNum: 1, pageSize: 10 })).rows,
  sections: [
    {
      rows: [
        {
          key: 'licensePlateColor',
          label: '车牌颜色',
          kind: 'choice',
          required: '请选择车牌颜色',
          options: ['蓝色', '绿色', '黄色'],
        },
        {
          key: 'licensePlateNum',
          label: '车牌号',
          kind: 'text',
          placeholder: '请输入车牌号',
          required: '请输入车牌号码',
          // The typed plate is replaced by what `plateIn` makes of it, and the check below looks
          // at the field's value.
          fills: (licensePlateNum: string) => ({ licensePlateNum: plateIn(licensePlateNum) }),
          checks: ({ licensePlateNum }) => [[checkCardId(licensePlateNum), '请输入正确的车牌号码']],
        },
        {
          key: 'energyType',
          label: '能源类型',
          kind: 'choice',
          required: '请选择能源类型',
          options: ['柴油/油车', '天然气', '新能源(电)'],
        },
        { key: 'transportCertificateNum', label: '运输证号', kind: 'text', max: 30 },
        { key: 'vehicleOwner', label: '车辆所有人', kind: 'text', max: 50, required: '请输入车辆所有人' },
      ],
    },
    {
      title: '行驶证信息',
      rows: [
        {
          ...photo,
          key: 'drivingLicenseFront',
          label: '行驶证正面',
          required: '请上传行驶证正面',
          path: 'trans/vehicle/identifyDrivingLicense',
          // Reading the front fills in plate and owner above. Whatever wasn't recognised is left
          // out, so a typed value survives a poor photo.
          fills: ({ vclN, ownerName }: { vclN?: string; ownerName?: string }) => ({
            ...(vclN && { licensePlateNum: vclN }),
            ...(ownerName && { vehicleOwner: ownerName }),
          }),
        },
        { ...photo, key: 'drivingLicenseBack', label: '行驶证反面', required: '请上传行驶证背面' },
        { ...photo, key: 'drivingLicenseDeputypage', label: '行驶证副页' },
        { ...photo, key: 'transportCertificate', label: '运输证' },
        {
          key: 'yearInspectEffective',
          label: '年检有效期',
          kind: 'date',
          required: '请输入年检有效期',
          placeholder: '请选择年检有效期',
        },
      ],
    },
    { title: '人车合影', rows: [{ ...photo, key: 'peopleVehiclePhoto' }] },
    {
      title: '挂靠证明',
      rows: [
        { value: () => '(所属人是公司时,务必上传证明)', tone: () => 'bad' },
        { ...photo, key: 'proofOfAffiliation' },
      ],
    },
    {
      notes: [
        '1. 请上传真实信息，该信息仅用于核实身份，不会出现任何泄密，请放心上传',
        '2. 请确保上传的图片无任何遮挡，方便审核人员快速审核',
      ],
    },
  ],
  actions: [
    {
      label: sent => `${saving(sent)}车辆`,
      question: sent => `确定要${saving(sent)}吗？`,
      // A vehicle with an id is changed by PUT, a new one is created by POST to the same path.
      // `void` drops the reply, so the action gives no result of its own.
      run: async sent =>
        void (await send(`${sent.id ? 'PUT' : 'POST'} trans/vehicle`, withKeys(sent, photos))),
      waiting: sent => `${saving(sent)}中...`,
      done: sent => `${saving(sent)}成功`,
    },
  ],
  leave: '',
}
