/*
 * Builds the forms for projects and trials, the forms for weekly and daily reports about them, and
 * the view in which a weekly report is approved. `subject`, `texts` and `pictures` take the kind
 * of a report and return its rows or sections, so both kinds share them. Whatever saves a report
 * passes it through `bodyOf`, which picks and tidies the fields for the server; the callers add
 * the method, the path and, for weekly reports, the status. A project or trial that is missing
 * from the choice can be added in a sheet, without leaving the report.
 */
import { nameFrom, optionsFrom } from '@/api/lookups'
import { getById, getList, send } from '@/api/requests'
import { idNumber, isSame, optionOf, sortByNewest } from '@/common/options'
import { valuesIn } from '@/components/fields/fields'
import type { ApprovalView, FilesField, Lines, Page, Row, Section } from '@/documents/shapes'
import { openSheet } from '@/documents/sheet'
import { goBack, leaveTo, showToast } from '@/host'
import {
  daily,
  detailsOf,
  loadDetail,
  may,
  requests,
  weekly,
  type Report,
  type ReportDetail,
  type ReportKind,
  type TextKey,
  type Unit,
} from './reports'

/**
 * One page that is large enough for a whole list, as a choice needs all its options at once.
 */
const onePage = { pageNum: 1, pageSize: 1_000_000_000 }

/** The construction companies of a project. */
const units: Lines<ReportDetail> = {
  key: 'constructionUnits',
  kind: 'lines',
  addText: '添加一行',
  rows: [
    { key: 'unit', label: '施工公司', kind: 'text' },
    { key: 'director', label: '负责人', kind: 'text' },
  ],
  remove: { question: '确定删除这个施工单位吗？' },
}
/** Leaves out the lines without a name. */
const filledUnits = (lines: Unit[] = []) =>
  lines
    .filter(({ unit, director }) => unit?.trim() || director?.trim())
    .map(({ unit = '', director = '' }) => ({ unit, director }))

// --- The subjects of reports, which are projects or trials, and the people who may read about them

interface Project {
  /**
   * The name of the manager may be in any of these four fields; `managerOf` decides which one
   * counts.
   */
  programManagerName?: string
  manager?: string
  auditUser?: string
  responsiblePerson?: string
}
/**
 * The first name that isn't empty wins, in this order: with an empty `programManagerName` and the
 * `manager` 'A', the result is 'A'. The default `{}` covers a call without a project, which gives
 * '' and so clears the name of an earlier choice.
 */
const managerOf = (project: Project = {}) =>
  project.programManagerName || project.manager || project.auditUser || project.responsiblePerson || ''

/**
 * The keys are the types of the report kinds. A project is chosen from the server's list, which
 * also supplies `reportName`, while the name and the manager of a trial are typed in.
 */
const subjectFields: Record<ReportKind['type'], Row<Report>[]> = {
  3: [
    {
      key: 'programId',
      label: '项目名称',
      kind: 'choice',
      required: true,
      options: () =>
        optionsFrom(`${requests}/programs`, ['programId', 'id'], ['programName', 'name'], {
          ...onePage,
          reportType: '3',
        }),
      nameKey: 'reportName',
      // The next row only displays `auditUser`, so for a project this is where the form gets the
      // manager from.
      fills: (project: Project) => ({ auditUser: managerOf(project) }),
    },
    { value: 'auditUser', label: '项目经理', none: '选择项目名称后自动带入' },
  ],
  2: [
    { key: 'reportName', label: '业主名称', kind: 'text', required: true },
    { key: 'auditUser', label: '项目负责人', kind: 'text', required: true },
  ],
}

const staff = () => optionsFrom('system/user/getIdNameList', 'id', ['name', 'nickName'], onePage)
/** Readers who have left the company are offered too, as 未知人员, so that the user can remove them. */
async function readers(report: Report) {
  const people = await staff()
  // If the staff list is empty, nobody counts as gone; otherwise all chosen readers would turn
  // into unknown people. With the chosen ids 4 and 9 and a staff list that has only 4, the option
  // 未知人员(9) comes first, followed by the staff.
  const gone = people.length ? valuesIn(report.userIds).filter(id => !optionOf(people, id)) : []
  return [...gone.map(id => ({ value: id, label: `未知人员(${id})` })), ...people]
}

/** The form for a project or trial. `notice` is shown after a new one was saved. */
export const settings = (kind: ReportKind, notice = '保存成功'): Page<Report> => ({
  title: ({ id }) => (id ? '编辑业主单位' : `新增${kind === weekly ? '项目' : '业主单位'}`),
  initial: () => ({ status: '0' }),
  load: id => getById<Report>(requests, id),
  // A record without a status is treated as still running, like a new one.
  presets: ({ status }) => ({ status: status || '0' }),
  newestRecords: async () =>
    sortByNewest(await getList<Report>(`${requests}/list`, { ...onePage, reportType: kind.type })),
  hidesRecords: true, // the list has only those that the user may read
  sections: [
    {
      title: '基本信息',
      rows: [
        ...subjectFields[kind.type],
        {
          key: 'status',
          label: '试验状态',
          kind: 'radio',
          required: true,
          options: [
            { value: '0', label: '进行中' },
            { value: '1', label: '已结束' },
          ],
        },
      ],
    },
    { title: '装置概况', rows: [{ key: 'description', kind: 'area', max: 500, required: true }] },
    {
      title: '设置项目人员',
      rows: [
        {
          key: 'userIds',
          label: kind === weekly ? '项目人员' : undefined,
          kind: 'choices',
          placeholder: kind === weekly ? '设置人员' : '选 择',
          listTitle: '设置项目人员',
          confirmText: '确定 ({n})',
          searchWords: {
            hint: kind === weekly ? '搜索人员姓名' : '请输入人员姓名',
            emptyText: '未找到相关人员',
          },
          hint: kind === daily ? '请选择需要查看此日报的人,包括自己' : undefined,
          // Without a choice only the user who creates the project or trial can read its reports.
          required: ({ id }) => !!id && '请选择至少一个人员',
          options: readers,
          nameKey: 'userNames',
          // Runs when the choice changes, but only to tell the number of people. It returns an
          // empty object because no other field depends on the choice.
          fills(chosen: string) {
            const { length } = valuesIn(chosen)
            if (length) showToast(`已选择 ${length} 名人员`, 'success')
            return {}
          },
        },
      ],
    },
    ...(kind === weekly
      ? [{ title: '施工单位', rows: [{ ...units, label: '施工单位' } as Row<Report>] }]
      : []),
  ],
  actions: [
    // A new one is written in a sheet, which only closes.
    {
      label: '取消',
      quiet: true,
      closesSheet: true,
      run: ({ id }) => id && leaveTo(`${kind.screens}/index`),
    },
    {
      label: '保存',
      // The fields are picked by name, so that nothing else the form holds reaches the server.
      // `reportName` and `description` are trimmed without a guard, which relies on both being
      // required. `userIds` is left out when nobody was chosen, and the project's id and companies
      // are sent only for the weekly kind. An id decides between changing a record and creating
      // one.
      run: async ({ id, ...report }) => {
        const { programId, reportName, auditUser, description, status, userIds, constructionUnits } = report
        await send(`${id ? 'PUT' : 'POST'} ${requests}`, {
          ...(id && { id }),
          reportType: kind.type,
          reportName: reportName.trim(),
          auditUser: auditUser?.trim() ?? '', // a project may have no manager yet
          description: description.trim(),
          status,
          ...(userIds && { userIds: valuesIn(userIds).join() }),
          ...(kind === weekly && { programId, constructionUnits: filledUnits(constructionUnits) }),
        })
      },
      waiting: '保存中...',
      done: ({ id }) => (id ? '修改成功' : notice),
    },
  ],
  leave: `${kind.screens}/index`,
})

// --- Writing a report

const subject = (
  kind: ReportKind,
  label = kind === weekly ? '项目名称' : '业主单位',
  addText = kind === weekly ? '添加' : '没有业主单位直接添加',
): Row<ReportDetail>[] => [
  {
    key: 'reportId',
    label,
    kind: 'choice',
    required: kind === weekly ? '请选择项目' : '请选择业主单位',
    // `renewed` is read but not used: it ties the options to the stamp that the row below sets
    // after a new project or trial was saved.
    options: ({ renewed: _ }) =>
      kind === weekly
        ? optionsFrom(`${requests}/list`, 'id', 'reportName', { ...onePage, reportType: '3' })
        : optionsFrom(`${requests}/list/vo`, 'id', 'reportName', { reportType: 2 }),
    // Copies the manager of the chosen project or trial into the report. Without a choice the
    // default empties the field.
    fills: ({ auditUser = '' }: Partial<Report> = {}) => ({ auditUser }),
  },
  {
    label: addText,
    when: () => may('add'),
    quiet: true,
    // If the sheet is closed without saving, its falsy result is passed on and nothing changes.
    // After saving, the current time gives a stamp that differs from the one before. For a trial
    // the notice is undefined, so `settings` uses its default text.
    run: async () =>
      (await openSheet(settings(kind, kind === weekly ? '新项目保存成功' : undefined))) && {
        renewed: Date.now(),
      },
  },
]
const pictures = (
  kind: ReportKind,
  removal?: FilesField<ReportDetail>['removal'],
): Section<ReportDetail> => ({
  title: kind.pictures,
  rows: [
    {
      key: 'attachments',
      kind: 'pictures',
      named: true,
      path: `${requests}/detail/upload`,
      formField: 'files',
      removal,
      ...(kind === weekly
        ? { count: 9, hint: '最多上传9张照片', arrived: () => '上传成功' }
        : { buttonText: '添加图片', arrived: (count: number) => `成功上传${count}张图片` }),
    },
  ],
})
/**
 * Makes one section for each text of the kind, in the order of `kind.texts`. A key in `required`
 * must be filled in, whereas one in `marked` only gets the mark. The limit is 500 characters for
 * daily reports; in weekly ones it is 100 for the progress and 1000 for the rest.
 */
const texts = (kind: ReportKind, required: TextKey[] = [], marked: TextKey[] = []): Section<ReportDetail>[] =>
  kind.texts.map(([key, title, placeholder]) => ({
    title,
    rows: [
      {
        key,
        kind: 'area',
        required: required.includes(key),
        marked: marked.includes(key),
        max: kind === daily ? 500 : key === 'progressDescription' ? 100 : 1000,
        placeholder,
      },
    ],
  }))

/** The sections of a weekly report. */
function weekSections(project: Row<ReportDetail>[], required: TextKey[]): Section<ReportDetail>[] {
  // Takes the first section as the progress, so `weekly.texts` must begin with
  // `progressDescription`. The progress goes before the companies, and the other texts after them.
  const [progress, ...others] = texts(weekly, ['progressDescription', ...required])
  return [
    {
      title: '基本信息',
      rows: [
        ...project,
        { key: 'constructionManager', label: '施工经理', kind: 'text', required: true },
        {
          key: 'memberCount',
          label: '人员数量',
          kind: 'number',
          decimals: 0,
          placeholder: '请输入人员数量',
          required: '请输入正确的人员数量',
          // `required` alone might accept 0, the number that a new report starts with, so the
          // check asks for more than that.
          checks: ({ memberCount }) => [[Number(memberCount) > 0, '请输入正确的人员数量']],
        },
      ],
    },
    progress!,
    { title: '施工单位', rows: [units] },
    ...others,
  ]
}

/** The older form begins with the progress in a few words, and asks for no construction companies. */
function guidedSections(project: Row<ReportDetail>[]): Section<ReportDetail>[] {
  // The gaps skip the second and third sections, progress and companies. This depends on the order
  // in which `weekSections` returns them, so a change there must be matched here. The empty list
  // leaves the remaining texts optional.
  const [basics, , , ...others] = weekSections(project, [])
  const progress: Row<ReportDetail> = {
    key: 'progressDescription',
    label: '进度简述',
    kind: 'text',
    max: 20,
    placeholder: '20字以内',
    required: '请输入进度简述',
  }
  // Copies the basics with the short progress as their first row.
  return [{ ...basics!, rows: [progress, ...basics!.rows!] }, ...others]
}

/**
 * Built once, because both layouts of the daily form use the same texts.
 */
const dailyTexts = texts(daily, ['progressDescription', 'mainWorkContent', 'programDynamics'])

/**
 * Turns a form into the body of a request. Texts are sent even when empty, so a text that the user
 * cleared is also cleared on the server: '  ab ' becomes 'ab', and a missing text ''. Attachments
 * are cut down to their name and key. A number of people that can't be read becomes 0. The status
 * isn't included, so whoever saves a weekly report has to add it.
 */
const bodyOf = (kind: ReportKind, doc: ReportDetail) => ({
  ...(doc.id && { id: doc.id }),
  reportType: kind.type,
  reportId: idNumber(doc.reportId),
  ...Object.fromEntries(kind.texts.map(([key]) => [key, doc[key]?.trim() ?? ''])),
  attachments: (doc.attachments ?? []).map(({ attachmentName, attachmentKey }) => ({
    attachmentName,
    attachmentKey,
  })),
  ...(kind === weekly && {
    constructionManager: doc.constructionManager,
    memberCount: Number(doc.memberCount) || 0,
    auditUser: doc.auditUser,
    constructionUnits: filledUnits(doc.constructionUnits),
  }),
})

const guide = [
  '1. 内容真实，语言简练；项目名称及施工单位名称等宜简写；',
  '2. 若表格行数不足可根据实际需要增加行，周报不受本表格行数及页数限制；',
  '3. 时间以自然周为准（即：2024.5.6 ~2024.5.12），交表日期宜为本周日或下周一；',
  '4. 敏感问题单独向公司有关人员电话汇报，不填入本表格。',
  '5. 本表由项目现场的施工经理负责填写。',
]

/**
 * Looks only among the reports on the same project or trial.
 */
const ownReports = async ({ reportId }: ReportDetail) => sortByNewest(await detailsOf(reportId))

/**
 * What a draft needs besides the project. The guided form asks for the project alone. `as const`
 * keeps the exact keys, so that they fit the type of `needs`.
 */
const draftNeeds = ['progressDescription', 'constructionManager', 'memberCount'] as const

interface FormOptions {
  /** The form was opened from the approval centre, where there are no drafts. */
  fromTemplate?: boolean
  /** The form begins with a guide, and has fewer required fields. */
  guided?: boolean
}

export function weeklyForm({ fromTemplate, guided }: FormOptions = {}): Page<ReportDetail> {
  // Prepares an action from the end of the path and a status: '0' with the path for drafts, '1'
  // for a report that is submitted. The status is written after the body. Both new and edited
  // reports are sent with POST; the id in the body tells them apart.
  const save = (request: string, status: string) => async (doc: ReportDetail) =>
    void (await send(`POST ${requests}/detail${request}`, { ...bodyOf(weekly, doc), status }))
  // The second row only displays the manager, whom the choice in `subject` fills in.
  const project = [
    ...subject(weekly),
    { value: 'auditUser', label: '项目经理', none: '请先选择项目' } as const,
  ]
  return {
    title: ({ id }) => `${id ? '编辑' : '新增'}工程周报`,
    // Zero doesn't pass the check of `memberCount`, so the user has to enter a real number before
    // submitting.
    initial: () => ({ memberCount: 0 }),
    load: loadDetail,
    newestRecords: ownReports,
    closed: ({ status }) => isSame(status, 2),
    sections: [
      ...(guided ? [{ title: '填写说明', notes: guide }] : []),
      ...(guided ? guidedSections(project) : weekSections(project, ['mainWorkContent', 'programDynamics'])),
      pictures(weekly, guided ? { question: '确定删除这张照片吗？' } : undefined),
    ],
    actions: [
      {
        label: '暂存',
        when: () => !fromTemplate,
        needs: ['reportId', ...(guided ? [] : draftNeeds)],
        run: save('/temporaryStorage', '0'),
        waiting: '暂存中...',
        done: ({ id }) => (id ? '保存成功' : '暂存成功'),
      },
      {
        label: fromTemplate ? '确认修改' : '提交到项目经理',
        run: save('', '1'),
        waiting: '提交中...',
        done: ({ id }) => (id ? '更新成功' : '提交成功'),
      },
    ],
    // An edited report leads to the list of its project. A new one leads back to where the form
    // was opened from, the approval centre or the start page of the reports.
    leave: ({ id, reportId }) => {
      if (id) return `/pages/engineering/dailylist?id=${reportId}`
      return fromTemplate ? '/pages/process/process' : '/pages/engineering/index'
    },
  }
}

/**
 * The label of the button, the text while waiting and the final message are all made from this
 * word: 更新, 更新中... and 更新成功 for an existing report.
 */
const savingDay = ({ id }: ReportDetail) => (id ? '更新' : '保存')

/** The form of a daily report. A new one leads to all trials, in the `older` form to the list of its trial. */
export const dailyForm = ({ older = false } = {}): Page<ReportDetail> => ({
  title: ({ id }) => `${id ? '编辑' : '新增'}日报`,
  load: loadDetail,
  newestRecords: ownReports,
  sections: [
    { title: '基本信息', rows: older ? subject(daily, '选择业主单位', '添加') : subject(daily) },
    ...(older
      ? [
          {
            title: '日报内容',
            rows: dailyTexts.flatMap(({ title, rows }) =>
              rows!.map(row => ({ ...row, label: title }) as Row<ReportDetail>),
            ),
          },
        ]
      : dailyTexts),
    pictures(daily, { question: '确定要删除这张图片吗？', done: '删除成功' }),
  ],
  actions: [
    {
      label: '取消',
      quiet: true,
      run: () => (older ? goBack() : leaveTo('/pages/testsunreport/index')),
    },
    {
      label: savingDay,
      // Unlike a weekly report, a daily one is sent without a status, and its id decides between
      // PUT and POST.
      run: async doc =>
        void (await send(`${doc.id ? 'PUT' : 'POST'} ${requests}/detail`, bodyOf(daily, doc))),
      waiting: doc => `${savingDay(doc)}中...`,
      done: doc => `${savingDay(doc)}成功`,
    },
  ],
  leave: ({ id, reportId }) =>
    id || older ? `/pages/testsunreport/dailylist?id=${reportId}` : '/pages/testsunreport/index',
})

// --- The view for the approver, the project's manager, who may correct the report

const reviewUnits: Lines<ReportDetail> = {
  ...units,
  key: 'constructionUnits',
  rows: [
    { key: 'unit', label: '施工单位', kind: 'text' },
    { key: 'director', label: '负责人', kind: 'text', placeholder: '负责人' },
  ],
}

const projects = () => optionsFrom(`${requests}/list`, 'id', 'reportName', onePage)
/**
 * Finds the name in the list of all projects and trials, as `projects` doesn't ask for a type.
 */
const projectOf = ({ reportId }: ReportDetail) => nameFrom(projects, reportId)

/**
 * The progress is one of the basic rows here, so the first of the text sections is cut off below;
 * otherwise the same field would appear twice.
 */
export const weeklyReview: ApprovalView<ReportDetail> = {
  // While there is no name the heading stays empty, instead of being the bare word 周报.
  heading: doc => projectOf(doc) && `${projectOf(doc)}周报`,
  load: async (task, id) => {
    // The first entry of the process is taken as the latest decision. Its reason is shown only if
    // that decision was a rejection, so a later step hides an older reason. An empty process gives
    // no reason.
    const [last] = task.flowProcessList
    const isRejected = isSame(last?.operateType, 2)
    return { ...(await loadDetail(id)), rejection: isRejected ? last!.reason : undefined }
  },
  sections: [
    {
      title: '基本信息',
      rows: [
        { value: 'rejection', label: '驳回原因', tone: () => 'bad' },
        {
          key: 'progressDescription',
          label: '进度简述',
          kind: 'text',
          max: 100,
          required: '请填写进度简述',
        },
        {
          // The project is only displayed. The approver can't change it, and `bodyOf` sends the
          // `reportId` that was loaded.
          value: doc => (doc.reportId ? projectOf(doc) : '请选择项目'),
          label: '项目名称',
          marked: true,
          none: '',
        },
        { value: 'auditUser', label: '项目经理', none: '请先选择项目' },
        { key: 'constructionManager', label: '施工经理', kind: 'text', required: '请填写施工经理' },
        {
          key: 'memberCount',
          label: '人员数量',
          kind: 'number',
          placeholder: '请输入人员数量',
          required: '请填写正确的人员数量',
          checks: ({ memberCount }) => [[Number(memberCount) > 0, '请填写正确的人员数量']],
        },
      ],
    },
    {
      title: '施工单位',
      rows: [reviewUnits],
    },
    // Both may stay empty all the same.
    ...texts(weekly, [], ['mainWorkContent', 'programDynamics']).slice(1),
    {
      title: weekly.pictures,
      // The length itself is the test, so both a missing and an empty list hide the section.
      when: ({ attachments }) => attachments?.length,
      rows: [{ value: 'attachments', kind: 'pictures' }],
    },
  ],
  correction: {
    rows: [
      {
        label: '保存',
        // A corrected report keeps the status '1' that it got when it was submitted, so saving a
        // correction doesn't approve it.
        run: async doc =>
          void (await send(`PUT ${requests}/detail`, { ...bodyOf(weekly, doc), status: '1' })),
        waiting: '保存中...',
        done: '保存成功',
      },
      { value: () => '如需修改请先点击保存后再通过审核' },
    ],
  },
}
