import type { Role, User } from './people'

export interface Menu {
  menuId: number
  menuName: string
  path: string
  menuImagePath: string
  categoryName: string
  description: string
  /** 1 = opened only after an approval. */
  auditFlag: 0 | 1
}

type Entry = [name: string, picture: string, path: string, description: string, roles?: Role[]]

/** Every function that a tile can open. Without roles it is everybody's. */
const catalogue: Record<string, Entry[]> = {
  日常办公: [
    ['审批', 'approval', 'process/process', '处理待我审批的单据'],
    ['消息', 'message', 'message/message', '查看系统消息'],
    ['请假', 'leave', 'askforleave/askforleave', '请假申请与记录'],
    ['加班', 'overtime', 'workovertime/workovertime', '加班申请与记录'],
    ['出差', 'travel', 'officiualbsiness/officiualbsiness', '出差申请与行程'],
    ['印章', 'seal', 'seal/seal', '用印申请'],
    ['固定资产', 'equipment', 'fixedproperty/index', '固定资产采购申请'],
    ['劳务费用', 'salary', 'laborservices/index', '劳务费申请'],
    ['培训申请', 'training', 'training/index', '培训计划与申请'],
    ['请示报签', 'report', 'requestReport/index', '向上级请示事项'],
    ['证照外借', 'license', 'licenseBorrow/index', '营业执照、资质证书等外借'],
    ['设备领用', 'equipment', 'equipmentApplication/index', '办公设备领用'],
    ['保密协议', 'contract', 'confidentialAgreement/index', '与外部单位签订保密协议'],
    ['辞职申请', 'staff', 'resignation/index', '提交辞职申请'],
    ['离职交接', 'staff', 'departure/index', '办理离职交接'],
    ['消息模版', 'message', 'MessageTemplate/index', '设置消息场景', ['director']],
  ],
  费用与财务: [
    ['日常报销', 'expense', 'mycost/index', '报销日常费用'],
    ['差旅费报销', 'expense', 'travelExpenses/index', '报销出差费用'],
    ['招待费', 'expense', 'entertain/index', '招待费申请'],
    ['我的发票', 'invoice', 'reportpayment/myinvoice', '管理报销用的发票'],
    ['借款审批', 'loan', 'loan/personList', '个人借款'],
    ['费用报销', 'expense', 'cost/index', '查看全部报销单', ['finance']],
    ['付款', 'payment', 'settlement/payment', '采购付款申请', ['finance', 'purchasing']],
    ['收款', 'payment', 'payment/payment', '客户回款', ['finance', 'sales']],
    ['资金日报', 'funds', 'funds/dailyReport', '每日资金情况', ['finance', 'director']],
    ['待开发票', 'invoice', 'pendingInvoicing/index', '已签收未开票的发货单', ['finance', 'sales']],
    ['工程开票', 'invoice', 'engineeringInvoicing/index', '工程项目开票申请', ['finance', 'engineering']],
  ],
  销售与客户: [
    ['客户管理', 'customer', 'customer/customer', '客户档案', ['sales', 'director']],
    ['客户信用', 'credit', 'customer/creditEvaluation', '客户信用评价', ['sales', 'director']],
    ['销售日报', 'report', 'visit/list', '客户拜访日报', ['sales', 'director']],
    ['销售合同', 'contract', 'salesContract/index', '产销合同', ['sales', 'director']],
    ['销售计划', 'target', 'salesplan/index', '月度销售计划', ['sales', 'director']],
    ['指导价格', 'price', 'guideprice/list', '各工厂指导价', ['sales', 'director']],
    ['销售下单', 'order', 'sales/order', '按合同下单', ['sales']],
    ['查询订单', 'order', 'send/orderList', '订单进度', ['sales', 'director']],
  ],
  采购与物流: [
    ['请购', 'purchase', 'apply/list', '项目请购单', ['purchasing', 'engineering']],
    ['采购合同', 'contract', 'purchaseContract/index', '采购合同', ['purchasing']],
    ['货品', 'goods', 'product/product', '货品目录', ['purchasing', 'engineering']],
    ['收货', 'stock', 'takegoods/takegoods', '按磅单收货', ['purchasing', 'factory']],
    ['订单管理', 'logistics', 'logistics/logistics', '分配和调度订单', ['logistics', 'factory']],
    ['中转调拨', 'stock', 'inventory/transfer', '库存调入调出', ['logistics', 'factory']],
  ],
  工厂生产: [
    ['生产记录', 'factory', 'ProductionRecord/index', '每日产量与库存', ['factory']],
    ['包装管理', 'goods', 'packaging/index', '包装物数量', ['factory']],
    ['排班管理', 'staff', 'shiftsetting/index', '工厂班次', ['factory']],
    ['原料检测', 'quality', 'rawmaterialtesting/index', '原料化验记录', ['factory']],
    ['成品检测', 'quality', 'finishedproduct/index', '成品化验记录', ['factory']],
    ['入库管理', 'stock', 'rawmaterialreceiving/index', '原料入库', ['factory']],
    ['原料提货', 'logistics', 'rawmaterialpickup/index', '到供应商提货', ['factory']],
    ['剂种发货', 'logistics', 'seeddelivery/index', '剂种装车发货', ['factory']],
    ['设备维护', 'equipment', 'euipmentmaintenance/index', '设备保养与维修', ['factory']],
    ['安全学习', 'safety', 'safetylearning/index', '安全培训材料', ['factory', 'engineering']],
    ['生石灰价格', 'price', 'priceTrend/index', '供应商报价与走势', ['purchasing', 'factory']],
  ],
  工程与试验: [
    ['项目周报', 'project', 'engineering/index', '工程项目周报', ['engineering', 'director']],
    ['试验日报', 'trial', 'testsunreport/index', '剂种试验日报', ['engineering', 'director']],
    ['垃圾脱酸', 'trial', 'wastecastacid/index', '焚烧厂脱酸试验', ['engineering']],
  ],
  绩效管理: [
    ['个人绩效目标', 'target', 'pbc/personal', '本年度绩效承诺'],
    ['绩效结果', 'target', 'pbc/result', '年度绩效结果'],
    ['员工互评', 'staff', 'pbc/mutualEvaluation', '同事互评'],
  ],
}

export const allMenus: (Menu & { roles?: Role[] })[] = Object.entries(catalogue).flatMap(
  ([categoryName, entries], category) =>
    entries.map(([menuName, picture, path, description, roles], index) => ({
      menuId: (category + 1) * 100 + index,
      menuName,
      path: `/pages/${path}`,
      menuImagePath: `/menu/${picture}.svg`,
      categoryName,
      description,
      auditFlag: 0,
      roles,
    })),
)

export const mayOpen = (user: User, { roles }: { roles?: Role[] }) =>
  user.userType !== '02' && (!roles || user.roles.some(({ roleKey }) => roles.includes(roleKey)))

const everyones = ['审批', '消息', '请假', '加班', '出差', '请示报签', '日常报销', '培训申请']

/** What a new workbench starts with: what everyone needs, and the functions of the person's own work. */
export const firstMenus = (work: Role[]): number[] =>
  allMenus
    .filter(({ menuName, roles }) => everyones.includes(menuName) || roles?.some(role => work.includes(role)))
    .slice(0, 16)
    .map(({ menuId }) => menuId)

/** What the person may put on their workbench; `userMenuId` is set where they have. */
export const offeredTo = (user: User) =>
  allMenus
    .filter(menu => mayOpen(user, menu))
    .map(({ roles: _roles, ...menu }) => ({
      ...menu,
      userMenuId: user.menuIds.includes(menu.menuId) ? menu.menuId : 0,
    }))

export const menusOf = (user: User) => offeredTo(user).filter(menu => menu.userMenuId)
