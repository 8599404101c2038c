/*
 * Loads, writes, lists and exports the reports about visits to customers. Page and list
 * definitions hold the fields and requests, and they share `loadVisit`, `texts` and the calendar
 * marks from `marksOf`. Customers are matched by name throughout, from the form's choice to the
 * follow requests and the list filters. The one shared state is `staff`: `loadStaff` has to fill
 * it before the list can offer authors by area.
 */
import { shallowRef } from 'vue'
import { visitParties } from '@/api/lookups'
import { get, getById, getList, getRows, path, send, sendForm } from '@/api/requests'
import type { FileReference } from '@/common/files'
import { formatDate } from '@/common/format'
import { isSame, sortByNewest } from '@/common/options'
import { openFileAt } from '@/composables/openFile'
import { getSalesUsers, salesAreas } from '@/business/salesAreas'
import type { Filters, Id, List, Option, Page, Section } from '@/documents/shapes'
import { openList } from '@/documents/sheet'
import { open, unlessLeft, withLoading } from '@/host'
import { useSession } from '@/store/session'
import { dayMarks, type Words } from './dayMarks'

/** A salesperson's report about a visit to a customer. It has the customer's name, not an id. */
export interface Visit {
  /**
   * Missing until the report is stored; the form takes its presence as the sign of an edit.
   */
  id?: Id
  visitorName: string
  visitTime: string
  /**
   * One or more subjects in a single text, with commas between them.
   */
  subjectMatter: string
  visitingObjects: string
  objectsPosition: string
  eventDescription: string
  visitResults: string
  solution: string
  /**
   * The form edits these keys, while the reading pages show `files`.
   */
  fileKeys: string
  files?: FileReference[]
  /** The name of the author. */
  createBy?: string
  /**
   * `isOwn` compares this first and needs `createBy` only when it is missing.
   */
  userId?: Id
  /** The id of the reader's own like, and whether the reader has opened the report before. */
  commentId?: Id
  /**
   * Zero, as a number or a text, marks the report as unread in the list.
   */
  readFlag?: Id
  readFlagId?: Id
}

const requests = 'datamanager/salesVisitor'
/** Whether the user has written the report. Rows of some lists have only the author's name. */
export function isOwn({ userId, createBy }: Visit): boolean {
  const user = useSession().userInfo
  // An id decides alone when the row has one; the names are compared only without it.
  return userId ? isSame(userId, user.userId) : createBy === user.nickName
}
/**
 * A function and not a constant, so that a form or filter left open past midnight gets the new day
 * as its latest date.
 */
const today = () => formatDate(new Date(), 'YYYY-MM-DD')

export const loadVisit = (id: Id) => getById<Visit>(requests, id)
/**
 * `visitorId` carries the report's id, not that of a customer, and `id` is the entry of the read
 * log.
 */
export const readVisit = ({ id, readFlagId }: Visit) =>
  send('PUT datamanager/visitorReadLog', { id: readFlagId, visitorId: id })
/** Loads the ids and names of all reports of one day. */
export const visitsOn = (visitorDate: string) =>
  getList<{ id: Id; name: string }>(`${requests}/getVisitorList`, { visitorDate })

/**
 * `Number` lets both 1 and '1' count as followed. An answer of null becomes 0, hence not followed.
 */
export const isFollowed = async (companyName: string) =>
  Number(await get<unknown>('datamanager/visitorFollow/judgeFollow', { companyName })) === 1
export const follow = (companyName: string) => send('POST datamanager/visitorFollow', { companyName })
export const unfollow = (companyName: string) =>
  sendForm('DELETE datamanager/visitorFollow/unfollow', { companyName })

// --- The days with a report

export interface DayReport {
  id: Id
  /**
   * Spelled unlike `visitTime` in `Visit`, so these rows can't stand in for reports.
   */
  visit_time: string
}
/** Loads the days of a month with a report by this user, by default the signed-in one. */
export const reportsIn = (month: string, uId?: Id) =>
  getList<DayReport>(`${requests}/getDayReportStatusByMonth`, { month, ...(uId && { uId }) })
/**
 * Collects the days with a report and hands them to `dayMarks` with the caller's words: the form
 * names the unfilled days, the list's filter the filled ones. Without `uId` the request leaves
 * that parameter out and so concerns the signed-in user.
 */
const marksOf = async (month: string, words: Words, uId?: Id) =>
  dayMarks(
    month,
    (await reportsIn(month, uId)).map(day => day.visit_time),
    words,
  )

// --- Writing a report

const texts: [title: string, key: 'eventDescription' | 'visitResults' | 'solution'][] = [
  ['事件描述', 'eventDescription'],
  ['事件结果', 'visitResults'],
  ['解决方案', 'solution'],
]
/**
 * Keep half-width commas out of these names, because the detail page turns each comma of the
 * stored text into '、'.
 */
const subjects = ['新客拓展', '商务问题', '技术问题', '售后服务', '回款跟踪', '其他']

/**
 * The same page adds and edits. A new report starts on the given date, or on today if that is
 * missing or empty; an existing one comes from `loadVisit`.
 */
export const visitForm = (date?: string): Page<Visit> => ({
  title: ({ id }) => (id ? '编辑日报' : '新增日报'),
  initial: () => ({ visitTime: date || today() }),
  load: loadVisit,
  sections: [
    {
      title: '基本信息',
      rows: [
        {
          key: 'visitorName',
          label: '客户名称',
          kind: 'choice',
          required: true,
          allowAdd: true,
          // The label replaces the party's own value, because a report stores the customer's name.
          // A name that the user adds by hand therefore has the same form as a chosen one.
          options: async () => (await visitParties()).map(party => ({ ...party, value: party.label })),
        },
        {
          key: 'visitTime',
          label: '拜访时间',
          kind: 'date',
          required: true,
          max: today,
          // No user is passed, so the marks concern the signed-in author.
          marks: month => marksOf(month, { unfilled: '待填写' }),
        },
        {
          key: 'subjectMatter',
          label: '事由类型',
          kind: 'tags',
          required: '请选事由类型',
          options: subjects,
        },
        { key: 'visitingObjects', label: '拜访对象', kind: 'text', required: true },
        { key: 'objectsPosition', label: '职位', kind: 'text', required: '请输入拜访对象职位' },
      ],
    },
    ...texts.map(([title, key]): Section<Visit> => ({
      title,
      rows: [{ key, kind: 'area', max: 300, required: true }],
    })),
    {
      title: '相关报告',
      rows: [
        {
          key: 'fileKeys',
          kind: 'files',
          // The examples of suitable files disappear once a file key is there.
          hint: ({ fileKeys }) => (fileKeys ? '' : '调研报告、试验报告、检测报告等报告'),
        },
      ],
    },
  ],
  actions: [
    {
      label: '保 存',
      // The id picks the word here and in the success message, and also PUT or POST for the
      // request, so the three have to agree.
      question: ({ id }) => `确认${id ? '修改' : '新增'}日报?`,
      // The day in the screen's address is no field of a report.
      run: async ({ date: _, ...doc }: Visit & { date?: string }) =>
        void (await send(`${doc.id ? 'PUT' : 'POST'} ${requests}`, doc)),
      done: ({ id }) => `${id ? '修改' : '新增'}日报成功`,
    },
  ],
  leave: '/pages/visit/list',
  // Takes the month from the report itself: '2025-05-06' gives '2025-05'. A report written late is
  // thus looked up in the month of its visit and not in the current one.
  newestRecords: async ({ visitTime }) => sortByNewest(await reportsIn(visitTime.slice(0, 7))),
})

// --- Reading a report

const openReports = (title: string, request: string, filter: object, heading: 'visitorName' | 'createBy') =>
  openList<Visit>(title, {
    heading,
    aside: 'visitTime',
    rows: texts.map(([label, value]) => ({ label, value })),
    // The fixed filter is spread last, so the query can't replace the person or customer whose
    // reports are shown.
    request: query => getRows(`${requests}/${request}`, { ...query, ...filter }),
    pageSize: 10,
    end: '没有更多数据了',
  })

/**
 * A report together with the state of its page. The flag is missing at first, which leaves the
 * information folded.
 */
export interface Reading extends Visit {
  /** The user has unfolded the basic information. */
  isUnfolded?: boolean
}
export const visitDetail: Page<Reading> = {
  readonly: true,
  load: loadVisit,
  sections: [
    {
      title: '基本信息',
      rows: [
        {
          label: '销售人员',
          value: 'createBy',
          // The author is the same in all these rows, so the customer's name serves as their
          // heading. The list of a customer's reports does the reverse.
          open: ({ createBy, userId }) =>
            openReports(`${createBy}的日报列表`, 'getDetailListByUserId', { userId }, 'visitorName'),
        },
        {
          label: '客户名称',
          value: 'visitorName',
          // Sends the name as the filter, since a report has no id for its customer.
          open: ({ visitorName }) =>
            openReports(`${visitorName}的相关日报`, 'getDetailListByName', { name: visitorName }, 'createBy'),
        },
        { label: '拜访时间', value: 'visitTime' },
        {
          label: '事由类型',
          // For example, '商务问题,技术问题' is shown as '商务问题、技术问题'. A missing text stays undefined.
          value: ({ subjectMatter }) => subjectMatter?.replaceAll(',', '、'),
          when: ({ isUnfolded }) => isUnfolded,
        },
        { label: '拜访对象', value: 'visitingObjects', when: ({ isUnfolded }) => isUnfolded },
        { label: '职位', value: 'objectsPosition', when: ({ isUnfolded }) => isUnfolded },
        {
          label: ({ isUnfolded }) => (isUnfolded ? '收起' : '展开'),
          // Gives back only the flipped flag. The three rows above that test it, and this row's
          // own label, depend on it; the first tap turns undefined into true.
          run: ({ isUnfolded }) => ({ isUnfolded: !isUnfolded }),
          quiet: true,
        },
      ],
    },
    ...texts.map(([title, value]): Section<Reading> => ({ title, rows: [{ value }] })),
    { title: '相关报告', rows: [{ value: 'files', kind: 'files' }] },
  ],
}

// --- The list of reports

/** The sales staff of all areas. They load with the list, because they decide which of its filters show. */
const staff = shallowRef<Awaited<ReturnType<typeof getSalesUsers>>>({})
/**
 * Replaces the whole value, because a shallow ref doesn't notice changes inside it. Until this has
 * finished, `teamsIn` finds nobody and the filter for authors stays hidden.
 */
export const loadStaff = async () => void (staff.value = await getSalesUsers())

/** The managers of an area, each followed by their salespeople. Managers without salespeople write no reports. */
function teamsIn(area = ''): Option[] {
  const { salesmanager = [], sales = [] } = staff.value
  // An empty area keeps every manager. The order of managers is kept too, with each team directly
  // behind its manager.
  return salesmanager
    .filter(({ salesArea }) => !area || isSame(salesArea, area))
    .flatMap(manager => {
      // A manager with two salespeople yields three options, one with none yields no option. The
      // result is therefore empty or has at least two people. Salespeople whose `bossId` matches
      // no listed manager don't appear.
      const team = sales.filter(({ bossId }) => isSame(bossId, manager.userId))
      return team.length ? [manager, ...team] : []
    })
    .map(({ userId, nickName }) => ({ value: userId, label: nickName }))
}

/** The id of a manager, who sees own reports in the calendar while nobody else is chosen. */
function ownReports(): Id | undefined {
  const { hasPost, userInfo } = useSession()
  // For users without this post the result is undefined, so the calendar has no default person.
  return hasPost('销售经理') ? (userInfo.id ?? userInfo.userId) : undefined
}

export const visits: List<Visit> = {
  title: '日报记录',
  heading: 'visitorName',
  // `Number` treats 0 and '0' alike. A row without the flag gives NaN and gets no dot.
  tag: ({ readFlag }) => (Number(readFlag) === 0 ? { label: '未读', dot: true } : undefined),
  rows: [{ label: ({ visitTime }) => visitTime, value: 'createBy', none: '' }],
  filters: [
    { key: 'salesArea', label: '选择区域', kind: 'radio', options: salesAreas },
    {
      key: 'userId',
      label: '提交人',
      kind: 'choice',
      placeholder: '全部提交人',
      after: 'salesArea',
      // A single person is no choice.
      when: ({ salesArea }) => teamsIn(salesArea).length > 1,
      // Uses the same call as `when`, so the filter shows exactly when these options offer a
      // choice.
      options: ({ salesArea }) => teamsIn(salesArea),
    },
    {
      key: 'visitTime',
      label: '日报时间',
      kind: 'date',
      max: today,
      // Marks need one person. With nobody chosen and no default from `ownReports`, the calendar
      // gets an empty object and no request is sent.
      marks: async (month, { userId = ownReports() }) =>
        userId ? marksOf(month, { filled: '已填写' }, userId) : {},
    },
    {
      key: 'visitorName',
      label: '选择客户',
      kind: 'choice',
      placeholder: '全部客户',
      after: 'salesArea',
      // Returns bare names, because the list is filtered by `visitorName`. The options depend on
      // the area, which is why this filter comes `after` it.
      options: async ({ salesArea = '' }) => {
        const customers = await getList<Visit>(`${requests}/allCustomerDropDown`, { salesArea })
        return customers.map(({ visitorName }) => visitorName)
      },
    },
    { key: 'follow', label: '是否收藏', kind: 'radio', options: [{ value: 1, label: '是' }] },
  ],
  always: { salesArea: '', userId: '', visitorName: '', follow: '', visitTime: '' },
  pageSize: 20,
  request: query => getRows(`${requests}/visitorList`, query),
  // A tap passes type 2 and the edit action passes type 1 to the same page; adding passes neither
  // a type nor an id.
  open: ({ id }) => open('/pages/visit/detail', { id: id!, type: 2 }),
  add: '/pages/visit/detail',
  swiped: [
    { label: '编辑', when: isOwn, run: ({ id }) => open('/pages/visit/detail', { id: id!, type: 1 }) },
    {
      label: '删除',
      when: isOwn,
      question: '确认删除该日报？',
      run: ({ id }) => send(`DELETE ${path`datamanager/salesVisitor/${id!}`}`),
      done: '删除成功',
      danger: true,
    },
    {
      label: '导出',
      good: true,
      async run({ visitorName }) {
        // The request has only the customer's name, so the table isn't limited to the swiped
        // report.
        const making = sendForm<string>(`POST ${requests}/export`, { visitorName })
        const address = await unlessLeft(withLoading('数据生成中...', making))
        // The server chooses the kind of the table, which its address may tell.
        const [ending = '.csv'] = /\.\w+(?=$|\?)/.exec(address ?? '') ?? []
        // An address that ends in 'table.xlsx?x=1' gives '.xlsx', because the pattern stops at the
        // question mark; one without an ending gives '.csv'. Without an address nothing opens.
        if (address) await openFileAt(address, `${visitorName}日报${ending}`)
      },
    },
  ],
}

/** The list of visits to one customer. */
export const visitsTo = (visitorName: string): List<Visit> => ({
  // A function gives the fixed text, since a plain string here would be taken as the key of a
  // field.
  heading: () => '拜访目的',
  aside: ({ visitTime }) => formatDate(visitTime, 'YYYY-MM-DD'),
  rows: [{ value: 'eventDescription' }, { label: '拜访结果', value: 'visitResults', kind: 'block' }],
  pageSize: 20,
  // The customer's name comes after the query, so no filter can widen the list to other customers.
  request: (query: Filters) => getRows(`${requests}/visitorList`, { ...query, visitorName, terminal: 'app' }),
})

/** A report without comments, likes and links to other reports. */
export const plainVisit: Page<Visit> = {
  readonly: true,
  load: loadVisit,
  sections: [
    {
      title: '拜访内容',
      rows: [
        {
          label: ({ visitTime }) => `事件描述 ${formatDate(visitTime, 'YYYY-MM-DD')}`,
          value: 'eventDescription',
          kind: 'block',
        },
        { label: '拜访结果', value: 'visitResults', kind: 'block' },
        { label: '解决方案', value: 'solution', kind: 'block' },
      ],
    },
    { title: '相关附件', rows: [{ value: 'files', kind: 'files' }] },
  ],
}
