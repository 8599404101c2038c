/*
 * Turns targets of persons, teams and departments into one `TargetSheet`, made of titled parts
 * with numbered units and, where there are any, signatures. Personal rows are grouped by target
 * text in `unitsOf`, then worded by `plainUnits` or, with changes marked, by `markedUnits`, which
 * needs rows that the change log has prepared. The exported sheet functions choose between the
 * two, add titles and signatures, and return undefined where there is nothing to show, except
 * `markedSheet`, which always returns a sheet. Nothing is kept between calls.
 */
import { groupBy } from '@/common/groups'
import { label, type Codes } from '@/common/codes'
import { isSame } from '@/common/options'
import type { DeptPbcTarget, PersonPbcTarget, QueriedPbc, SignImage } from './api'
import { getPersonPbcChangeLog, type ChangedRow, type PbcTargetRow } from './changeLog'

// Every sheet of targets, whoever's it is, in the one form in which it is drawn.

export interface TargetSheet {
  /**
   * A part may have units without a title, or a title without units; `filled` drops those that
   * have neither.
   */
  parts: { /** Stands above the title. */ section?: string; title?: string; units: Unit[] }[]
  signed?: { title: string; signatures: Signature[] }
}
/** A numbered target, and what is said of it. */
export interface Unit {
  number: string
  rows: { label: string; lines: Line[] }[]
}
export interface Line {
  /**
   * Ready to be drawn: prefixes such as 删除： are already part of it.
   */
  text: string
  /** What a change has replaced. */
  before?: string
  /**
   * Absent on a line that has no change to show.
   */
  tone?: 'removed' | 'changed'
  small?: boolean
}
export interface Signature {
  label: string
  image?: SignImage
  /**
   * Always set, since `given` leaves out places without a time.
   */
  time: string
}

// --- Rows that share a target are one unit

type Field = 'pbcTarget' | 'targetDescribe' | 'assistantDept' | 'completeTime'

/** The same rows hold targets and plans to improve, under other names. */
const labels: Record<'targets' | 'plans', Record<Field, string>> = {
  targets: {
    pbcTarget: '绩效目标',
    targetDescribe: '衡量标注',
    assistantDept: '协助部门',
    completeTime: '完成时间',
  },
  plans: {
    pbcTarget: '需提升的能力',
    targetDescribe: '提升目标',
    assistantDept: '提升计划',
    completeTime: '完成时间',
  },
}
type Kind = keyof typeof labels

/**
 * Words for `selfEvaluate`; a value that has no word here is shown as it came.
 */
const completion: Codes = { 1: '未完成', 2: '少量完成', 3: '大量完成', 4: '全部完成', 5: '超额完成' }

/**
 * Rows without a target share the group of the empty text. Numbers follow the order of the groups
 * and are padded to two digits, so the third is 03. Labels left without lines are dropped here,
 * which is why callers can list all labels unconditionally.
 */
const unitsOf = <Row extends PbcTargetRow>(rows: Row[], rowsOf: (items: Row[]) => Unit['rows']): Unit[] =>
  groupBy(rows, ({ pbcTarget }) => pbcTarget ?? '').map(({ items }, place) => ({
    number: String(place + 1).padStart(2, '0'),
    rows: rowsOf(items).filter(({ lines }) => lines.length),
  }))

/**
 * Text that is blank once trimmed gives no line; other text keeps its own spaces.
 */
const plain = (texts: (string | undefined)[]): Line[] =>
  texts.filter(text => text?.trim()).map(text => ({ text: text! }))
const distinct = (texts: string[]) => [...new Set(texts)]

/** What holds now, without a word about changes. */
export const plainUnits = (rows: PbcTargetRow[] = [], kind: Kind): Unit[] =>
  unitsOf(rows, items => {
    // For targets this field holds department names joined by 、, so it is split before duplicates
    // go: "A部、B部" and "B部、C部" give three names. For plans it is free text, and only whole texts
    // that are equal are merged.
    const helpers = items.map(({ assistantDept }) => assistantDept ?? '')
    const departments = distinct(helpers.flatMap(names => names.split('、')))
    return [
      { label: labels[kind].pbcTarget, lines: plain([items[0]!.pbcTarget]) },
      { label: labels[kind].targetDescribe, lines: plain(items.map(item => item.targetDescribe)) },
      {
        label: labels[kind].assistantDept,
        lines: plain(kind === 'targets' ? departments : distinct(helpers)),
      },
      { label: labels[kind].completeTime, lines: plain([items[0]!.completeTime]) },
    ]
  })

/**
 * Flag 1 marks a removed row, 0 an added one and 2 an adjusted one; other values leave the text
 * unmarked. An empty field of a removed or added row stays empty instead of becoming a bare
 * prefix, so that `markedUnits` can filter it out. An adjusted field that was emptied still gives
 * a line, which shows the former value.
 */
function lineOf(row: ChangedRow<PbcTargetRow>, field: Field): Line {
  const [text = '', before = ''] = [row[field] ?? '', row[`${field}BeforeChange`] ?? '']
  if (row.operateFlag === 1) return { text: text && `删除：${text}`, tone: 'removed' }
  if (row.operateFlag === 0) return { text: text && `新增：${text}`, tone: 'changed' }
  if (row.operateFlag !== 2 || before === text) return { text }
  return before
    ? { before: `原：${before}`, text: `调整为：${text}`, tone: 'changed' }
    : { text, tone: 'changed' }
}

/** Rows that went through the change log, each field with its marks. */
export const markedUnits = (rows: ChangedRow<PbcTargetRow>[], kind: Kind, withCompletion = false): Unit[] =>
  unitsOf(rows, items => {
    const lines = (field: Field, of = items) => of.map(item => lineOf(item, field)).filter(({ text }) => text)
    // Rows of one ability grouped by their goal, so that each goal is told once, from its first
    // row. With three plans for two goals, 2 < 3 and the plans are folded. Targets leave this
    // empty, hence the extra test of the kind below: 0 would otherwise be less than any number of
    // rows.
    const goals = kind === 'plans' ? groupBy(items, item => item.targetDescribe ?? '') : []
    // Several plans for one goal are listed below it, each with its own time.
    const isFolded = goals.length < items.length && kind === 'plans'
    // Each plan is directly followed by its own time, in small type. The separate row for times
    // then stays empty and disappears.
    const plans = goals.flatMap(goal =>
      goal.items.flatMap(item => [
        ...lines('assistantDept', [item]),
        ...lines('completeTime', [item]).map(line => ({ ...line, small: true })),
      ]),
    )
    // As soon as one row has a status, the others show "-", so that the lines still match the rows
    // one to one: a status and an empty one give two lines. If none has any, or completion isn't
    // wanted, the label goes.
    const told = (name: string, texts: string[]) => ({
      label: name,
      lines: withCompletion && texts.some(Boolean) ? texts.map(text => ({ text: text || '-' })) : [],
    })
    return [
      { label: labels[kind].pbcTarget, lines: lines('pbcTarget', items.slice(0, 1)) },
      {
        label: labels[kind].targetDescribe,
        lines: lines('targetDescribe', kind === 'plans' ? goals.map(goal => goal.items[0]!) : items),
      },
      { label: labels[kind].assistantDept, lines: isFolded ? plans : lines('assistantDept') },
      {
        label: labels[kind].completeTime,
        lines: isFolded ? [] : lines('completeTime', kind === 'plans' ? items.slice(0, 1) : items),
      },
      told(
        '完成情况初评',
        items.map(({ completeStatus }) => completeStatus ?? ''),
      ),
      told(
        '完成情况确认',
        items.map(({ selfEvaluate }) => label(completion, selfEvaluate) || String(selfEvaluate ?? '')),
      ),
    ]
  })

// --- Signatures

const slots = {
  1: ['部门负责人', '分管领导'],
  2: ['团队负责人', '部门负责人'],
  3: ['部门负责人', '部门负责人'],
} as const

/**
 * The time decides whether somebody has signed; a place with a time but no image is kept.
 */
const given = (places: [label: string, image?: SignImage, time?: string][]): Signature[] =>
  places.flatMap(([name, image, time]) => (time ? [{ label: name, image, time }] : []))

/** Of the commitment, or of its latest change. Nobody signs before the owner. */
function signaturesOf(sheet: PersonPbcTarget, of: 'target' | 'change'): TargetSheet['signed'] {
  // Without the owner's time there are no signatures at all, even if the other two places have
  // times.
  if (!sheet[`${of}PersonSignTime`]) return
  // Identity may be text, so it is made a number first. Missing or unknown identities get the
  // labels of 1.
  const [second, third] = slots[Number(sheet.identity) as 1 | 2 | 3] ?? slots[1]
  const signatures = given([
    ['个人承诺', sheet[`${of}PersonSign`], sheet[`${of}PersonSignTime`]],
    [second, sheet[`${of}TeamSign`], sheet[`${of}TeamSignTime`]],
    [third, sheet[`${of}DeptSign`], sheet[`${of}DeptSignTime`]],
  ])
  return { title: '绩效承诺签名', signatures }
}

// --- The sheets

const hasTeam = ({ identity }: PersonPbcTarget) => isSame(identity, 1)
export const wordOf = (sheet: PersonPbcTarget) => (hasTeam(sheet) ? '团队' : '个人')
/**
 * A title alone is enough to stay, so a sheet can say that a person has no targets.
 */
const filled = (parts: TargetSheet['parts']) => parts.filter(({ title, units }) => title || units.length)
const secondPart = '【第二部分】'

/** With all changes marked: as an approver reads it, or beside a result with how far each target was reached. */
export function markedSheet(sheet: PersonPbcTarget, name: string, withCompletion = false): TargetSheet {
  const units = (rows: PbcTargetRow[] = [], kind: Kind) =>
    markedUnits(getPersonPbcChangeLog(rows), kind, withCompletion)
  // Worked out first because the title depends on it: without plans the part gets neither title
  // nor units, and `filled` removes it.
  const plans = units(sheet.personCapacityPbcAll, 'plans')
  return {
    parts: filled([
      { title: `${name}${wordOf(sheet)}PBC绩效目标`, units: units(sheet.personTargetPbcAll, 'targets') },
      { title: plans.length ? `${name}个人能力提升计划` : undefined, units: plans },
    ]),
    signed: withCompletion ? undefined : signaturesOf(sheet, 'change'),
  }
}

/** Somebody's targets as they are looked up; what changed is marked where the record says so. */
export function queriedSheet(record: QueriedPbc, of: 'team' | 'person'): TargetSheet | undefined {
  const isTeam = of === 'team'
  // The kind of lookup replaces the identity in the record. It decides the word in the title and
  // the labels of the signatures, so a leader who is looked up as a person appears as one.
  const sheet = { ...record, identity: isTeam ? 1 : 2 }
  const name = (isTeam ? record.teamName : record.nickName) ?? ''
  const { targetList = [], capacityList = [] } = record
  // A team's sheet never lists plans, even when the record carries some.
  const plans = isTeam ? [] : capacityList
  const signed = signaturesOf(sheet, 'target')
  if (isSame(record.isPass, 1)) {
    const rows = { personTargetPbcAll: targetList, personCapacityPbcAll: plans }
    // Only the parts are taken. The signatures of a lookup are those of the commitment, read
    // above, whereas `markedSheet` reads those of the change.
    const { parts } = markedSheet({ identity: sheet.identity, ...rows }, name)
    // Whoever looks targets up also reads that there is no plan.
    if (parts.length < 2) parts.push({ title: `${name}个人能力提升计划`, units: [] })
    return { parts, signed }
  }
  // A missing `isPass` counts as 2, the one value besides 1 that gives a sheet; with 3 there is
  // none. The id is required only here, after the case of 1 has been dealt with.
  if (!record.id || Number(record.isPass || 2) !== 2) return
  const planUnits = plainUnits(plans, 'plans')
  return {
    parts: filled([
      { title: `${name}${isTeam ? '团队' : '个人'}PBC绩效承诺`, units: plainUnits(targetList, 'targets') },
      { title: planUnits.length ? `${name}能力提升计划` : undefined, units: planUnits },
    ]),
    signed,
  }
}

/** Of the team that the user belongs to: what counts is the targets and their measures. */
export function teamSheet({ personTargetPbc, personCapacityPbc }: PersonPbcTarget): TargetSheet | undefined {
  const units = plainUnits(personTargetPbc, 'targets').map(unit => ({ ...unit, rows: unit.rows.slice(0, 2) }))
  // Plans alone are enough for a sheet. It then has a title and no units, as the plans themselves
  // are not listed.
  if (!units.length && !personCapacityPbc?.length) return
  const title = '团队PBC绩效承诺'
  return {
    parts: [
      {
        section: units.length ? secondPart + title : undefined,
        title: personCapacityPbc?.length ? title : undefined,
        units,
      },
    ],
  }
}

export function ownSheet(sheet: PersonPbcTarget, belongsToTeam: boolean): TargetSheet | undefined {
  const units = plainUnits(sheet.personTargetPbc, 'targets')
  const plans = plainUnits(sheet.personCapacityPbc, 'plans')
  const signed = signaturesOf(sheet, 'target')
  // A signature alone also yields a sheet, with an empty list of parts.
  if (!units.length && !plans.length && !signed) return
  const title = '个人PBC绩效承诺'
  // Members of a team don't get this heading here; `teamSheet` puts the same mark above the team's
  // targets.
  const section = units.length && !belongsToTeam ? secondPart + title : undefined
  return {
    parts: filled([
      { section, title: plans.length ? title : undefined, units },
      { title: plans.length ? '个人能力提升计划' : undefined, units: plans },
    ]),
    signed,
  }
}

export function departmentSheet(sheet: DeptPbcTarget): TargetSheet | undefined {
  if (!sheet.deptName) return
  // Rows are not grouped here: each is a unit of its own, numbered 1, 2, 3 without padding. The
  // description may be null as well as missing, and each of its lines that isn't blank becomes a
  // line of the sheet.
  const units = (sheet.deptPbc ?? []).map(({ pbcTarget, targetDescribe = '' }, place) => ({
    number: String(place + 1),
    rows: [
      { label: '目标', lines: plain([pbcTarget]) },
      { label: '目标描述', lines: plain((targetDescribe ?? '').split('\n')) },
    ],
  }))
  // The general manager's time counts only once the department head has one, which keeps the rule
  // that nobody signs before the owner.
  const signatures = given([
    ['部门负责人', sheet.targetPersonSign, sheet.targetPersonSignTime],
    ['总经理', sheet.leaderUpdateSign, sheet.targetPersonSignTime && sheet.leaderUpdateSignTime],
  ])
  // Unlike on personal sheets, `signed` is present even when nobody has signed; its list is then
  // empty.
  return {
    parts: [
      { title: `${sheet.deptName.replace('部', '')}业务${sheet.pbcYear ?? ''}年度经营管理目标`, units },
    ],
    signed: { title: '经营管理目标承诺签名', signatures },
  }
}
