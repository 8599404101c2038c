/*
 * Builds sample travel claims in the shape that the office payment form sends, with the trip's
 * stages in `details` and the rest in `payment`. `stage` makes the rows, `travel` adds them up and
 * looks for a project, and `addSamples` receives the finished list.
 */
import { programs } from '../../company'
import { day } from '../../clock'
import { addSamples, type Sample } from '../../sampleDocuments'

/** One stage of a journey. It begins so many days from today. */
const stage = (
  start: number,
  days: number,
  startPlace: string,
  endPlace: string,
  seatMoney: number,
  room = 0,
) => ({
  startDate: day(start),
  endDate: day(start + days - 1),
  startPlace,
  endPlace,
  seatType: '火车二等座',
  seatMoney,
  offDay: days,
  standardMoney: 150 * days,
  roomMoney: room,
  transportMoney: 46,
  otherType: '',
  otherMoney: 0,
})

/** Finds the project at a place. A journey there belongs to it. */
const projectAt = (place: string) => {
  // Without a matching project both fields become empty text, so the claim keeps the same shape.
  const { id = '', programName = '' } = programs.find(program => program.programName.startsWith(place)) ?? {}
  return { programId: id, programName }
}

/**
 * The first two characters of the reason serve as the place for `projectAt`. The total covers
 * seat, allowance, room and transport: the Tangshan trip has 82 + 300 + 318 + 46 = 746 and 82 +
 * 150 + 0 + 46 = 278, so 1024.
 */
const travel = (
  employeeName: string,
  officeReason: string,
  details: ReturnType<typeof stage>[],
  auditStatus = 1,
) => ({
  payment: {
    signId: 101,
    employeeName,
    deptId: employeeName === '林晓' ? 111 : 116,
    postName: employeeName === '林晓' ? '行政专员' : '工程师',
    ...projectAt(officeReason.slice(0, 2)),
    officeReason,
    attachmentAmount: 4,
    offsetMoney: 0,
    applyMoney: details.reduce(
      (sum, { seatMoney, standardMoney, roomMoney, transportMoney }) =>
        sum + seatMoney + standardMoney + roomMoney + transportMoney,
      0,
    ),
    receiver: employeeName,
    remark: '',
    fileKey: '',
    relationIds: '[]',
    auditStatus,
  },
  details,
})

/**
 * Stage dates are worked out once, when this module loads. The draft passes `auditStatus` 0
 * because `kinds` recognises drafts by it.
 */
const samples: Sample[] = [
  {
    flowType: 'officePayment',
    by: '林晓',
    filed: [2, '16:05'],
    fields: travel('林晓', '唐山工厂扩建项目档案验收', [
      stage(-6, 2, '北京', '唐山', 82, 318),
      stage(-4, 1, '唐山', '北京', 82),
    ]),
  },
  {
    flowType: 'officePayment',
    by: '刘洋',
    filed: [9, '10:20'],
    fields: travel('刘洋', '眉山污水处理站设备调试', [stage(-14, 4, '北京', '眉山', 486, 1020)]),
    moves: [['孙悦', 'pass', '票据齐全']],
  },
  {
    flowType: 'officePayment',
    by: '林晓',
    filed: [12, '09:15'],
    fields: travel('林晓', '参加行业档案管理年会', [stage(-18, 3, '北京', '济南', 214, 560)]),
    moves: [['周明', 'reject', '请补充会议通知']],
  },
  {
    isDraft: true,
    flowType: 'officePayment',
    by: '林晓',
    filed: [1, '17:30'],
    fields: travel('林晓', '宜兴工厂资料交接', [stage(-3, 1, '北京', '宜兴', 402)], 0),
  },
]

export const addSampleTravelClaims = () => addSamples(samples)
