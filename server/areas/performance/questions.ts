/** Questions about colleagues and about oneself. Stored answers need the ids: never change them. */
interface Category {
  /**
   * Categories come in two forms: with points, where categoryScore is the sum of the questions'
   * maxScore, or with a choice of answers, where itemOption holds the choices as one text. A
   * question without maxScore gets no range check when answers arrive.
   */
  categoryName: string
  categoryScore?: number
  level: number
  vroPbcDimensionSets: { id: number; itemName: string; maxScore?: number; itemOption?: string }[]
}

/** Questions that are answered with points. */
const pointQuestions = (
  level: number,
  categoryName: string,
  firstId: number,
  items: [name: string, maxScore: number][],
) => ({
  level,
  categoryName,
  categoryScore: items.reduce((total, [, maxScore]) => total + maxScore, 0),
  vroPbcDimensionSets: items.map(([itemName, maxScore], index) => ({
    id: firstId + index,
    itemName,
    maxScore,
  })),
})

/**
 * The choices of one question, separated by "；".
 */
const achievedOptions = 'A做到；B需改进；C未涉及'
const violatedOptions = 'A没有违反；B违反；C未涉及'
/** Questions with a choice of answers. */
const choiceQuestions = (
  level: number,
  categoryName: string,
  firstId: number,
  itemOption: string,
  names: string[],
) => ({
  level,
  categoryName,
  vroPbcDimensionSets: names.map((itemName, index) => ({ id: firstId + index, itemName, itemOption })),
})

/**
 * The keys are the values of dimensionType in requests. An id is firstId plus the position, so new
 * questions belong at the end of their category: one put in the middle would shift the ids after
 * it. The first ids lie ten apart, which leaves room for ten questions, 501 to 510 before 511. The
 * points for colleagues add up to 35 + 35 + 30 = 100.
 */
export const questions: Record<string, Category[]> = {
  员工互评: [
    pointQuestions(1, '专业能力', 501, [
      ['掌握本岗位所需的专业知识，能独立解决工作中的问题', 20],
      ['主动学习新知识、新方法，并用于工作', 15],
    ]),
    pointQuestions(1, '协作与责任', 511, [
      ['按时、按质完成承诺的工作，出现问题不推诿', 20],
      ['主动配合其他部门，及时分享信息', 15],
    ]),
    pointQuestions(1, '发展潜力', 521, [
      ['能承担更复杂的任务，带动同事共同进步', 20],
      ['面对压力和变化保持积极，善于总结改进', 10],
    ]),
  ],
  员工精神文明自评: [
    choiceQuestions(1, '艰苦奋斗', 601, achievedOptions, [
      '以客户需求为先，当天的事当天处理',
      '节约使用公司的材料、设备和差旅费用',
      '遇到困难主动想办法，不等不靠',
    ]),
    choiceQuestions(1, '诚信负责', 611, achievedOptions, [
      '如实汇报工作进展和出现的问题',
      '对自己经手的数据和单据负责到底',
    ]),
    choiceQuestions(2, '行为底线', 621, violatedOptions, [
      '不收受客户、供应商的礼金和宴请',
      '不泄露公司的技术、价格和客户资料',
    ]),
  ],
}
