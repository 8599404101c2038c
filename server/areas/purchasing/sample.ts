import { layFlow } from '../../samples'

/** The record that the evaluation screen always shows. */
export function layEvaluation(): void {
  layFlow('apply', 740, '刘洋', [60, '10:20'], [['赵磊', 'reject', '预算依据不足，请附三家报价']])
  layFlow(
    'apply',
    740,
    '刘洋',
    [58, '09:05'],
    [
      ['赵磊', 'pass', '同意，按最低报价执行'],
      ['孙悦', 'pass', '已归档'],
    ],
  )
}
