import { get, getList, send } from '@/api/requests'
import { Failure, quietClient } from '@/common/request'
import type { Id, Option } from '@/common/options'
import type { PbcTargetRow } from './changeLog'

export interface SignImage {
  url: string
  /** 1: stored upright; any other was turned a quarter clockwise. */
  plateFlag?: number | string | null
}

type Slots<Names extends string> = Partial<
  Record<`${Names}Sign`, SignImage> & Record<`${Names}SignTime`, string>
>

/** A year's targets of a person, or of the team that the person leads. */
export type PersonPbcTarget = Slots<`${'target' | 'change'}${'Person' | 'Team' | 'Dept'}`> & {
  /** 1: leads a team; 2: belongs to one; 3: answers to the department. */
  identity?: Id
  /** What holds now. */
  personTargetPbc?: PbcTargetRow[]
  personCapacityPbc?: PbcTargetRow[]
  /** The same with every change. */
  personTargetPbcAll?: PbcTargetRow[]
  personCapacityPbcAll?: PbcTargetRow[]
}

export type DeptPbcTarget = Slots<'targetPerson' | 'leaderUpdate'> & {
  deptName?: string
  pbcYear?: Id
  deptPbc?: { pbcTarget?: string; targetDescribe?: string }[]
}

/** Somebody else's targets, as they are looked up. */
export type QueriedPbc = PersonPbcTarget & {
  id?: Id
  /** 1: with the log of changes; 2: as they hold now. */
  isPass?: Id
  teamName?: string
  nickName?: string
  targetList?: PbcTargetRow[]
  capacityList?: PbcTargetRow[]
}

export interface PbcFilters {
  pbcYear?: Id
  deptNames?: string
  teamLeaders?: Id
  userIds?: Id
  /** What was chosen is called so; the server isn't told. */
  teamName?: string
  nickName?: string
  pbcLevel?: Id
}

export interface PersonPbcEvaluate {
  selfAssessment?: string
  selfPbcLevel?: Id
  teamLeaderScore?: Id
  deptScore?: Id
  deptComment?: string | string[]
  deptName?: string
  postName?: string
}

export interface PbcResultRow {
  employeeId?: Id
  userId?: Id
  employeeName?: string
  nickName?: string
  postName?: string
  deptName?: string
  currPbcLevel?: Id
  pbcLevel?: Id
  prePbcLevel?: Id
  currPbcYear?: Id
  yearly?: Id
}

// --- Targets and results

const targets = 'datamanager/pbcTarget'

/** The years for which there are targets, the one to begin with first. */
export async function getPbcYears(): Promise<Option[]> {
  const years = await getList<{ pbcYear: Id }>('datamanager/pbcSet/list')
  return years.flatMap(({ pbcYear }) => (pbcYear ? { value: pbcYear, label: `${pbcYear}年` } : []))
}

export async function getCompanyPicture(pbcYear: Id): Promise<string | undefined> {
  type Reply = { companyPbc?: { targetDescribePic?: { url?: string } } }
  const { companyPbc } = await get<Reply>(`${targets}/getCompanyPbcTarget`, { pbcYear, targetType: 3 })
  return companyPbc?.targetDescribePic?.url
}
/** Of one's own department, or of the one where that person works. */
export const getDeptPbcTarget = (query: { pbcYear: Id; userId?: Id }) =>
  get<DeptPbcTarget>(`${targets}/getDeptPbcTarget`, query)
export const getTeamPbcTarget = (pbcYear: Id) =>
  get<PersonPbcTarget>(`${targets}/getTeamPbcTarget`, { pbcYear })
/** One's own unless a person is named; 2 brings the changes that still wait for approval. */
export const getPerSonPbcTarget = (query: { pbcYear: Id; userIdParam?: Id; targetAdjust?: 2 }) =>
  get<PersonPbcTarget>(`${targets}/getPerSonPbcTarget`, query)
export const getPerSonEvaluate = (query: { pbcYear: Id; userIdParam: Id }) =>
  get<PersonPbcEvaluate>(`${targets}/getPerSonEvaluate`, query)

const unnamed = ({ teamName, nickName, ...query }: PbcFilters) => query
export async function getPbcQuery(filters: PbcFilters) {
  type Reply = { dept?: (DeptPbcTarget & { targetList?: DeptPbcTarget['deptPbc'] })[] } & Partial<
    Record<'team' | 'person', QueriedPbc[]>
  >
  const { dept, team, person } = await get<Reply>(`${targets}/getPbcQuery`, unnamed(filters))
  return { dept: dept?.[0], team: team?.[0], person: person?.[0] }
}

export const getPbcResultList = (filters: PbcFilters) =>
  getList<PbcResultRow>('datamanager/result/listForExport', {
    ...unnamed(filters),
    pageNum: 1,
    pageSize: 1000,
  })

// --- Evaluations

export interface PbcDimensionSet {
  id: Id
  itemName?: string
  maxScore?: number | string | null
  /** The answers to choose from. */
  itemOption?: string | null
}
export interface PbcDimensionCategory {
  categoryName?: string
  categoryScore?: Id
  level?: Id
  vroPbcDimensionSets: PbcDimensionSet[]
}
export interface SavedScore {
  id: Id
  score?: Id | null
}
export interface EvaluatedPerson {
  employeeId: Id
  nickName?: string
  /** "1" once scored. */
  status?: string
  subjects: SavedScore[]
}
export interface PbcScoreEntry {
  dimensionSetId: Id
  employeeId: Id
  pbcYear: Id
  score: Id
  value?: string
}

const mutual = '员工互评'
const own = '员工精神文明自评'

/** 3: everything is open; 31 and 4: colleagues can still be scored. */
export async function currentTimePeriod(pbcYear: Id): Promise<number> {
  return Number(await get('datamanager/pbcSet/currentTimePeriod', { pbcYear }))
}

async function getPbcDimensionSet(pbcYear: Id, dimensionType: string): Promise<PbcDimensionCategory[]> {
  const found = await send('POST datamanager/set/getPbcDimensionSet', { pbcYear, dimensionType })
  const categories = Array.isArray(found) ? (found as PbcDimensionCategory[]) : []
  return categories.map(each => ({ ...each, vroPbcDimensionSets: each.vroPbcDimensionSets ?? [] }))
}
export const getScoredItems = (pbcYear: Id) => getPbcDimensionSet(pbcYear, mutual)
export const getOwnItems = (pbcYear: Id) => getPbcDimensionSet(pbcYear, own)

/** What the user gave a colleague; nothing while that is still to be done. */
export async function getPersonScore(employeeId: Id, userId: Id, pbcYear: Id, nickName: string) {
  const query = { employeeId, userId, pbcYear, dimensionType: mutual }
  const found = (await send<Record<string, SavedScore[]>>('POST datamanager/score/scoreList', query)) ?? {}
  return Object.keys(found).length ? (found[nickName] ?? []) : undefined
}
export async function getOwnAnswers(employeeId: Id, pbcYear: Id): Promise<{ id: Id; name?: string }[]> {
  const query = { employeeId, pbcYear, dimensionType: own }
  return (await send<{ id: Id; name?: string }[]>('POST datamanager/score/scoreList', query)) ?? []
}

export const saveSelfEvaluation = (entries: PbcScoreEntry[]) =>
  send('POST datamanager/score/addList', entries)
export const saveScores = (entries: PbcScoreEntry[]) =>
  send('POST datamanager/score/addList?dimensionType=1', entries)

const evaluated = 'datamanager/DimensionTask/toEvaluateList'
/** The colleagues whom the user may score. */
export const getColleagues = (pbcYear: Id) => getList<{ id: Id; name: string }>(evaluated, { pbcYear })
/** The people of an evaluation task, each as a record or as a list that begins with it. */
export async function getToEvaluateList(id: Id): Promise<EvaluatedPerson[]> {
  const found = await send<Record<string, EvaluatedPerson | EvaluatedPerson[]>>(`POST ${evaluated}`, { id })
  return Object.values(found ?? {})
    .map(value => (Array.isArray(value) ? value[0] : value))
    .filter(person => person && typeof person === 'object')
    .map(person => ({ ...person!, subjects: person!.subjects ?? [] }))
}

// --- Signatures that a scanned code asks for, under the session that the code carries

/** Keeps the picture as the person's own signature. */
export async function updateSign(file: File, token?: string): Promise<void> {
  try {
    await quietClient.postFile('system/user/updateSign', { file, token })
  } catch (failure) {
    // This path also answers 0 for a success.
    if (!(failure instanceof Failure && failure.code === 0)) throw failure
  }
}

/** Sends signed targets to whoever signs next. */
export const pbcTargetStartProcess = (commitment: {
  token?: string
  pbcYear: string
  fileKey: string
  selfReviewer: string
  id: Id
  businessId: Id
  flowType: string
}) => send('POST datamanager/pbcTarget/pbcTargetStartProcess', commitment)
