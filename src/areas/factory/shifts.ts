import { factories, nameFrom } from '@/api/lookups'
import { getList, getRows, path, send } from '@/api/requests'
import { formatDate } from '@/common/format'
import { idNumber, isSame } from '@/common/options'
import type { Id, List, Page } from '@/documents/shapes'
import { open } from '@/host'
import { factoryField, factoryTabs, ownFactory } from './factory'
import { clash, type Turn } from './overlap'

/** Its times are moments of which only the time of day counts. */
interface Shift {
  id?: Id
  factoryId: Id
  shiftName: string
  startTime: string
  endTime: string
}

const requests = 'datamanager/shifts'
const timeOf = (moment?: string) => formatDate(moment, 'HH:mm')
const momentOf = (time: string) =>
  new Date(`${formatDate(new Date(), 'YYYY-MM-DD')}T${time}:00`).toISOString()

export const shifts: List<Shift> = {
  title: '排班管理',
  tabs: factoryTabs,
  heading: ({ shiftName }) => shiftName || '-',
  rows: [
    { label: '生产工厂', value: ({ factoryId }) => nameFrom(factories, factoryId), none: '-' },
    { label: '班次时间', value: ({ startTime, endTime }) => `${timeOf(startTime)}至${timeOf(endTime)}` },
  ],
  request: query => getRows<Shift>(`${requests}/list`, query),
  add: '/pages/shiftsetting/add',
  actions: [
    { label: '编辑', run: ({ factoryId }) => open('/pages/shiftsetting/add', { factoryId }), quiet: true },
    {
      label: '删除',
      danger: true,
      question: ({ shiftName }) => `是否确认删除班次"${shiftName || '-'}"？`,
      run: ({ id }) => send(`DELETE ${path`datamanager/shifts/${id!}`}`),
      done: '删除成功',
    },
  ],
}

/** The shifts of a factory, which are saved together. The form has room for three of them. */
interface ShiftPlan {
  /** That of the factory whose shifts are edited. */
  id?: Id
  factoryId: Id
  turns: Turn[]
  /** Those of the factory being edited that the form doesn't show. */
  others: Shift[]
}
const room = 3
const planOf = (stored: Shift[] = []) => ({
  turns: Array.from({ length: room }, (_, place) => ({
    name: stored[place]?.shiftName ?? '',
    startTime: timeOf(stored[place]?.startTime),
    endTime: timeOf(stored[place]?.endTime),
  })),
  others: stored.slice(room),
})

const isEdited = ({ id, factoryId }: ShiftPlan) => isSame(factoryId, id)
/** Shifts that are left blank aren't saved. */
const isBegun = ({ name, startTime, endTime }: Turn) => !!(name?.trim() || startTime || endTime)

export const shiftPlan: Page<ShiftPlan> = {
  title: ({ id }) => (id ? '编辑班次' : '新增班次'),
  initial: () => planOf(),
  async load(factoryId) {
    const query = { factoryId, pageNum: 1, pageSize: 100 }
    return { id: factoryId, factoryId, ...planOf(await getList<Shift>(`${requests}/list`, query)) }
  },
  sections: [
    {
      title: '基本信息',
      when: () => !ownFactory(),
      rows: [{ ...factoryField, label: '生产工厂', required: '请选择生产工厂' }],
    },
    {
      rows: [
        {
          key: 'turns',
          kind: 'lines',
          label: '班次',
          fixed: true,
          hint: ({ turns }) => clash(turns ?? []),
          checks: ({ turns }) => [
            [turns.some(isBegun), '请至少填写一条完整信息'],
            [!clash(turns), clash(turns)],
          ],
          rows: [
            { key: 'name', label: '班次名称', kind: 'text', required: isBegun },
            { key: 'startTime', label: '开始时间', kind: 'time', required: isBegun },
            { key: 'endTime', label: '结束时间', kind: 'time', required: isBegun },
          ],
        },
      ],
    },
  ],
  actions: [
    {
      label: '保 存',
      // Of another factory nobody has seen here what is replaced.
      question: plan =>
        isEdited(plan)
          ? ''
          : `保存后将替换${nameFrom(factories, plan.factoryId) ?? '该工厂'}现有的全部班次，确定继续吗？`,
      run: plan => {
        const factoryId = idNumber(plan.factoryId)
        const own = plan.turns.filter(isBegun).map(({ name, startTime, endTime }) => ({
          factoryId,
          shiftName: name,
          startTime: momentOf(startTime),
          endTime: momentOf(endTime),
        }))
        const kept = isEdited(plan) ? plan.others : []
        return send(`POST ${requests}/add`, [
          ...own,
          ...kept.map(({ shiftName, startTime, endTime }) => ({ factoryId, shiftName, startTime, endTime })),
        ])
      },
      done: ({ id }) => (id ? '修改成功' : '新增成功'),
    },
  ],
  leave: ({ factoryId }) => `/pages/shiftsetting/index?factoryId=${factoryId}`,
}
