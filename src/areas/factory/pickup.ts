/*
 * Lays out a form of two sections for fetching raw material, in which only the supplier and the
 * day of arrival are required.
 */
import type { Id, Page } from '@/documents/shapes'

/** A truck that is to fetch raw material from a supplier. */
interface Pickup {
  id?: Id
  supplierId: Id
  arrivalDate: string
  tonnage: Id
  licensePlate1: string
  remarks: string
}

/**
 * The place in this array becomes the value that is chosen, counted from 1 and kept as a string:
 * the third name is "3". New names belong at the end, or the values after them shift.
 */
const suppliers = ['青石灰业有限公司', '云岭钙业有限公司', '北辰灰业有限公司']

export const pickup: Page<Pickup> = {
  title: ({ id }) => (id ? '编辑' : '发起提货'),
  sections: [
    {
      title: '提货信息',
      rows: [
        {
          key: 'supplierId',
          label: '选择供应商',
          kind: 'choice',
          placeholder: '请选择',
          required: '请选择供应商',
          options: suppliers.map((label, place) => ({ value: String(place + 1), label })),
        },
        {
          key: 'arrivalDate',
          label: '到厂日期',
          kind: 'date',
          placeholder: '请选择日期',
          required: '请选择到厂日期',
        },
        { key: 'tonnage', label: '吨数', kind: 'number' },
        { key: 'licensePlate1', label: '车牌号', kind: 'text' },
      ],
    },
    { title: '备注', rows: [{ key: 'remarks', kind: 'area', max: 200 }] },
  ],
}
