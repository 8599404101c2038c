/*
 * Lists shifts one by one, but edits those of a factory together as a `ShiftPlan`. `load` takes
 * the id of a factory, not of a shift, and splits its shifts into the rows of the form and
 * `others`. Saving sends the complete set in one request that replaces what the factory had, so
 * whatever is left out of it is lost. While times are being entered, a clash empties them; the
 * checks before saving see to it that no begun row is incomplete.
 */
import { factories, nameFrom } from '@/api/lookups'
import { getList, getRows, path, send } from '@/api/requests'
import { formatDate } from '@/common/format'
import { idNumber, isSame } from '@/common/options'
import type { Field, Id, List, Page } from '@/documents/shapes'
import { open, showToast } from '@/host'
import { factoryField, ownFactory } from './factory'
import { clash, type Turn } from './overlap'

/** Its times are moments of which only the time of day counts. */
interface Shift {
  /**
   * Used for deleting a single shift. A `ShiftPlan` doesn't carry it, as its shifts are sent anew.
   */
  id?: Id
  factoryId: Id
  shiftName: string
  startTime: string
  endTime: string
}

const requests = 'datamanager/shifts'
const timeOf = (moment?: string) => formatDate(moment, 'HH:mm')
/**
 * A text without a zone is read as local time and then written in UTC: at UTC+8, "08:00" becomes
 * "T00:00:00.000Z" of the same day and "07:00" falls on the day before. `time` must be filled in,
 * because `toISOString` throws on an invalid date.
 */
const momentOf = (time: string) =>
  new Date(`${formatDate(new Date(), 'YYYY-MM-DD')}T${time}:00`).toISOString()

export const shifts: List<Shift> = {
  title: '排班管理',
  rows: [
    { label: '生产工厂', value: ({ factoryId }) => nameFrom(factories, factoryId), none: '-' },
    { label: '班次名称', value: 'shiftName', none: '-' },
    { label: '班次时间', value: ({ startTime, endTime }) => `${timeOf(startTime)}至${timeOf(endTime)}` },
  ],
  pageSize: 20,
  request: query => getRows<Shift>(`${requests}/list`, query),
  add: '/pages/shiftsetting/add',
  ruled: true,
  actions: [
    { label: '编辑', run: ({ factoryId }) => open('/pages/shiftsetting/add', { factoryId }), quiet: true },
    {
      label: '删除',
      danger: true,
      question: ({ shiftName }) => `是否确认删除班次"${shiftName || '-'}"？`,
      run: ({ id }) => send(`DELETE ${path`datamanager/shifts/${id!}`}`),
      done: '删除成功',
      waiting: '删除中...',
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
  others: Turn[]
}
const room = 3
const turnOf = (stored?: Shift): Turn => ({
  name: stored?.shiftName ?? '',
  startTime: timeOf(stored?.startTime),
  endTime: timeOf(stored?.endTime),
})
/**
 * There are always three rows, blank where nothing is stored. One stored shift gives one filled
 * and two blank rows; five give three rows and two `others`.
 */
const planOf = (stored: Shift[] = []) => ({
  turns: Array.from({ length: room }, (_, place) => turnOf(stored[place])),
  others: stored.slice(room).map(turnOf),
})

/**
 * `id` remains the factory that was loaded, so this turns false once the plan is meant for a
 * different one. Both the question before saving and the fate of `others` depend on it.
 */
const isEdited = ({ id, factoryId }: ShiftPlan) => isSame(factoryId, id)

const names: Record<keyof Turn, string> = { name: '班次名称', startTime: '开始时间', endTime: '结束时间' }
const keys = Object.keys(names) as (keyof Turn)[]
/** Shifts that are left blank aren't saved. */
const isBegun = (turn: Turn) => keys.some(key => turn[key]?.trim())
/**
 * The text is empty if nothing is missing, which is how the check uses it. A second row with only
 * a name gives "第2行缺少开始时间,第2行缺少结束时间"; blank rows are passed over.
 */
const missing = (turns: Turn[]) =>
  turns
    .flatMap((turn, place) =>
      keys.filter(key => isBegun(turn) && !turn[key]?.trim()).map(key => `第${place + 1}行缺少${names[key]}`),
    )
    .join()

/** A shift that overlaps another one loses its times at once. */
const time = (key: 'startTime' | 'endTime'): Field<Turn> => ({
  key,
  label: names[key],
  kind: 'time',
  placeholder: '请选择时间',
  // `indexOf` compares by identity, so `turn` has to be the very object held in `turns`. Both
  // times are emptied, whichever of them was entered last; an empty result changes nothing.
  fills(_, turn, { turns }: ShiftPlan) {
    const problem = clash(turns, turns.indexOf(turn))
    if (!problem) return {}
    showToast(problem)
    return { startTime: '', endTime: '' }
  },
})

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
      rows: [
        { ...factoryField, label: '生产工厂', placeholder: '请选择工厂', required: '请选择生产工厂' },
        {
          label: '生产工厂',
          value: () => nameFrom(factories, ownFactory()),
          none: '请选择工厂',
          when: ownFactory,
          marked: true,
        },
      ],
    },
    {
      rows: [
        {
          key: 'turns',
          kind: 'lines',
          label: '班次',
          fixed: true,
          // Both checks are needed: a form left entirely blank has nothing missing and would pass
          // the first.
          checks: ({ turns }) => [
            [!missing(turns), `请完善数据：${missing(turns)}`],
            [turns.some(isBegun), '请至少填写一条完整信息'],
          ],
          rows: [{ key: 'name', label: names.name, kind: 'text' }, time('startTime'), time('endTime')],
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
        // The shifts without a row must go along or they would be deleted by the replacement. With
        // five stored and one row blanked, two rows and two `others` make four. For a different
        // factory they are left out, as they belong to the one loaded.
        const kept = isEdited(plan) ? plan.others : []
        const sent = [...plan.turns.filter(isBegun), ...kept].map(({ name, startTime, endTime }) => ({
          factoryId,
          shiftName: name,
          startTime: momentOf(startTime),
          endTime: momentOf(endTime),
        }))
        // New and edited plans take the same request, as it replaces the whole set either way.
        return send(`POST ${requests}/add`, sent)
      },
      done: ({ id }) => (id ? '修改成功' : '新增成功'),
      waiting: '保存中...',
    },
  ],
  leave: ({ factoryId }) => `/pages/shiftsetting/index?factoryId=${factoryId}`,
}
