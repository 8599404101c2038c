import dayjs from 'dayjs'
import { type Sample, laySamples } from '../../samples'

const targets = (title: string, ...goals: string[]) => ({
  title,
  pbcYear: dayjs().year(),
  pbcType: '3',
  content: `<ol>${goals.map(goal => `<li>${goal}</li>`).join('')}</ol>`,
})

const samples: Sample[] = [
  {
    flowType: 'pbctargetReview',
    by: '郑华',
    filed: [1, '17:02'],
    fields: targets(
      '年度绩效目标',
      '全年签约金额六千万元，回款率不低于百分之九十',
      '新增华北区工业客户十二家',
      '重点客户每季度走访一次，满意度九十分以上',
    ),
  },
  {
    flowType: 'pbctargetReview',
    by: '孙悦',
    filed: [2, '11:47'],
    fields: {
      ...targets('年度绩效目标调整', '月度结账由五个工作日缩短为三个工作日', '全年组织费用报销培训两次'),
      targetAdjust: 2,
    },
  },
]

export const layPerformance = () => laySamples(samples)
