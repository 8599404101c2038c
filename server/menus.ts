/*
 * Turns one fixed table of tiles into a starting set of tile ids for a list of roles, and into the
 * list that a given user sees with marks for what is on the workbench and what needs an approval.
 * The table is constant; what differs between people comes from their roles, their user type and
 * the ids in `menuIds`. The user-specific functions form a chain: the full list is built first,
 * then reduced to the user's own tiles, and the access check searches that result. A change to the
 * full list therefore also changes who passes the check.
 */
import { refuse } from './http'
import { hasRole, type Role, type User } from './people'

/** A group of tiles. People with these roles can add them freely; all others need an approval. */
interface Category {
  /**
   * Shown to the user as `categoryName` on each tile, since the lists returned to callers are flat
   * and have no groups.
   */
  name: string
  /**
   * Without roles everybody can add the group's tiles freely, but that doesn't put them on a first
   * workbench: `firstMenus` then takes only those in `commonTiles`. Tile 10, for example, is free
   * to add but nobody starts with it.
   */
  roles?: Role[]
  /**
   * The entries are read by position, so a new element belongs at the end; one put before
   * `extraRole` would shift what `firstMenus` and `catalogueFor` unpack.
   */
  menus: [
    menuId: number,
    name: string,
    /** The name of a picture in public/menu/. */
    picture: string,
    /** The screen's path below "pages/". */
    path: string,
    description: string,
    /** One more role that can add this tile freely. */
    extraRole?: Role,
  ][]
}

/**
 * All tiles. Users' records store tile ids, so a new tile takes the next free number after its group's
 * highest one, never that of a removed tile.
 */
const catalogue: Category[] = [
  {
    name: '日常办公',
    menus: [
      [1, '审批', 'approval', 'process/process', '处理等待您审批的单据，查看已办记录'],
      [2, '消息', 'message', 'message/message', '查看审批、抄送和系统提醒'],
      [3, '菜单设置', 'menu', 'menu/index', '选择工作台上显示的功能'],
      [4, '消息模版', 'template', 'MessageTemplate/index', '设置何时向谁发送哪些消息'],
      [5, '请假', 'leave', 'askforleave/askforleave', '申请年假、事假、病假等假期'],
      [6, '加班', 'overtime', 'workovertime/workovertime', '申请加班并查看审批进度'],
      [7, '出差', 'travel', 'officiualbsiness/officiualbsiness', '申请出差并填写行程'],
      [8, '印章', 'seal', 'seal/seal', '申请使用公司印章'],
      [9, '请示报签', 'report', 'requestReport/index', '向公司请示事项并会签'],
      [10, '证照外借', 'license', 'licenseBorrow/index', '申请借用营业执照等证照'],
      [11, '固定资产', 'asset', 'fixedproperty/index', '申请采购固定资产'],
      [12, '设备领用', 'equipment', 'equipmentApplication/index', '申请领用办公设备'],
    ],
  },
  {
    name: '人事服务',
    menus: [
      [21, '培训申请', 'training', 'training/index', '申请参加或组织培训'],
      [22, '保密协议', 'contract', 'confidentialAgreement/index', '申请签订保密协议'],
      [23, '辞职申请', 'staff', 'resignation/index', '提交辞职申请'],
      [24, '离职交接', 'handover', 'departure/index', '办理离职前的工作交接'],
    ],
  },
  {
    name: '费用报销',
    menus: [
      [31, '日常报销', 'expense', 'mycost/index', '报销日常费用并查看付款进度'],
      [32, '差旅费报销', 'travel', 'travelExpenses/index', '报销出差的交通、住宿和补助'],
      [33, '招待费', 'reception', 'entertain/index', '申请业务招待'],
      [34, '劳务费用', 'salary', 'laborservices/index', '申请支付劳务费用'],
      [35, '我的发票', 'invoice', 'reportpayment/myinvoice', '上传和管理自己的发票'],
      [36, '借款', 'loan', 'loan/personList', '申请个人借款'],
    ],
  },
  {
    name: '绩效目标',
    menus: [
      [41, '个人绩效目标', 'target', 'pbc/personal', '查看公司、部门、团队和个人的年度目标'],
      [42, '绩效目标查询', 'search', 'pbc/review', '查询部门、团队和个人的绩效目标'],
      [43, '绩效结果', 'medal', 'pbc/result', '查看年度绩效结果和等级'],
      [44, '员工互评', 'mutual', 'pbc/mutualEvaluation', '为同事打分'],
      [45, '员工自评', 'self', 'pbc/selfEvaluation', '填写奋斗精神自评表'],
    ],
  },
  {
    name: '财务资金',
    roles: ['finance'],
    menus: [
      [51, '费用报销', 'expense', 'cost/index', '查看全部报销单并推送付款'],
      [52, '发票管理', 'invoice', 'myreportpayment/myinvoice', '管理公司收到的发票'],
      [53, '收款', 'income', 'payment/payment', '登记客户回款'],
      [54, '付款', 'payment', 'settlement/payment', '按采购合同申请付款'],
      [55, '资金日报', 'funds', 'funds/dailyReport', '查看各公司每日资金情况'],
      [56, '待开发票', 'due', 'pendingInvoicing/index', '为已签收未开票的订单开票'],
      [57, '待开票统计', 'statistics', 'invoice/pending', '查看待开票的吨数和金额'],
      [58, '已开票统计', 'done', 'invoice/already', '查看已开票的吨数和金额'],
      [59, '工程开票', 'project', 'engineeringInvoicing/index', '申请工程项目开票'],
    ],
  },
  {
    name: '客户销售',
    roles: ['sales'],
    menus: [
      [61, '客户管理', 'customer', 'customer/customer', '维护客户资料和收货地址'],
      [62, '信用评价', 'credit', 'customer/demandPayment', '跟进客户欠款和催款方案'],
      [63, '客户信用评价', 'rating', 'customer/creditEvaluation', '查看全部客户的信用等级和欠款'],
      [64, '日报', 'report', 'visit/list', '记录客户拜访并查看团队日报'],
      [65, '销售合同', 'contract', 'salesContract/index', '查看销售合同和审核进度'],
      [66, '订单统计', 'sales', 'salesContract/statistics', '按合同统计发货量'],
      [67, '指导价格', 'price', 'guideprice/list', '查询各工厂的到厂指导价'],
      [68, '销售计划', 'plan', 'salesplan/index', '填报每月销售计划'],
      [69, '我要发货', 'goods', 'send/customer', '选择客户并创建销售订单'],
      [70, '查询订单', 'order', 'send/orderList', '查看订单的发货和签收情况', 'factory'],
    ],
  },
  {
    name: '采购收货',
    roles: ['purchasing', 'engineering'],
    menus: [
      [81, '请购', 'purchase', 'apply/list', '按项目提交请购单'],
      [82, '货品', 'goods', 'product/product', '维护采购货品目录'],
      [83, '项目', 'project', 'project/project', '查看采购项目'],
      [84, '采购合同', 'contract', 'purchaseContract/index', '查看采购合同和审核进度'],
      [85, '收货', 'stock', 'takegoods/takegoods', '登记到货和磅单'],
      [88, '付款申请', 'payment', 'settlement/payment', '按采购合同申请付款'],
    ],
  },
  {
    name: '工程试验',
    roles: ['engineering'],
    menus: [
      [91, '项目周报', 'project', 'engineering/index', '填写和查看工程项目周报', 'director'],
      [92, '试验日报', 'report', 'testsunreport/index', '填写和查看试验日报', 'director'],
      [93, '垃圾脱酸', 'trial', 'wastecastacid/index', '记录垃圾焚烧脱酸试验'],
      [98, '开票申请', 'invoice', 'engineeringInvoicing/index', '申请工程项目开票'],
    ],
  },
  {
    name: '物流调度',
    roles: ['logistics', 'factory'],
    menus: [
      [101, '订单管理', 'logistics', 'logistics/logistics', '分配、发货和确认签收订单'],
      [102, '中转', 'stock', 'inventory/transfer', '登记中转入库'],
      [103, '调拨出库', 'outbound', 'inventory/outbound', '登记调拨出库'],
    ],
  },
  {
    name: '工厂生产',
    roles: ['factory'],
    menus: [
      [111, '生产记录', 'factory', 'ProductionRecord/index', '填报每日产量和库存'],
      [112, '包装管理', 'goods', 'packaging/index', '登记每日包装数量'],
      [113, '排班管理', 'overtime', 'shiftsetting/index', '设置工厂班次'],
      [114, '原料提货', 'logistics', 'rawmaterialpickup/index', '登记原料提货'],
      [115, '原料收货', 'stock', 'rawmaterialreceipt/index', '登记原料收货'],
      [116, '剂种发货', 'outbound', 'seeddelivery/index', '登记剂种发货'],
      [117, '间接采办', 'purchase', 'lndirectprocurement/index', '办理间接采办'],
      [118, '设备维护', 'equipment', 'euipmentmaintenance/index', '登记设备维护'],
      [119, '安全学习', 'safety', 'safetylearning/index', '学习安全生产资料'],
      [121, '生产中心销售计划', 'plan', 'salesplan/index', '查看本生产中心的销售计划'],
      [120, '生产厂借款', 'loan', 'loan/personList?loanType=2', '申请生产厂借款'],
    ],
  },
  {
    name: '质检库存',
    roles: ['factory'],
    menus: [
      [131, '原料检测', 'quality', 'rawmaterialtesting/index', '记录原料检测结果'],
      [132, '成品检测', 'trial', 'finishedproduct/index', '记录成品检测结果'],
      [133, '入库管理', 'stock', 'rawmaterialreceiving/index', '登记原料入库'],
      [134, '入库检测分析', 'analysis', 'Inventoryanalysis/index', '按供应商分析入库质量'],
      [135, '年度入库分析', 'statistics', 'factoryend/index', '按工厂和月份分析入库量'],
      [136, '价格趋势', 'price', 'priceTrend/index', '记录和比较生石灰报价'],
      [137, '价格图表', 'curve', 'priceTrend/trendChart', '按供应商和工厂查看全年报价'],
    ],
  },
]

/** The tiles that everybody has at first. The tiles of the person's roles come on top. */
const commonTiles = [1, 2, 3, 5, 6, 7, 8, 9, 31, 32, 35, 41, 42, 43, 44, 45]

/**
 * Returns ids in the order of the catalogue, each once, even if a tile is both common and covered
 * by a role. `['purchasing']` gives the 16 common tiles plus 81 to 85 and 88. The role `director`
 * has no special standing here, unlike in `catalogueFor`: `['director']` adds only 91 and 92,
 * which name it as their extra role. With an empty list the common tiles remain.
 */
export const firstMenus = (work: Role[]): number[] =>
  catalogue.flatMap(({ roles, menus }) =>
    menus
      .filter(
        ([id, , , , , extraRole]) =>
          commonTiles.includes(id) ||
          roles?.some(role => work.includes(role)) ||
          (extraRole && work.includes(extraRole)),
      )
      .map(([menuId]) => menuId),
  )

/** All tiles. Those on the person's workbench have a `userMenuId`. */
export function catalogueFor(user: User) {
  // The empty list also reaches the functions built on this one: `menusOf` is empty for such a
  // user and `mustHaveTile` refuses every path, whatever `menuIds` holds.
  if (user.userType === '02') return [] // drivers and vehicle owners have a home screen without tiles
  return catalogue.flatMap(({ name: categoryName, roles, menus }) => {
    // Decided once per group; the extra role is checked per tile below. A user whose only role is
    // `factory` gets false for the sales group, so tile 61 has `auditFlag` 1, but tile 70 has 0
    // through its extra role.
    const hasGroupRole = !roles || hasRole(user, 'director') || roles.some(role => hasRole(user, role))
    return menus.map(([menuId, menuName, picture, path, description, extraRole]) => ({
      menuId,
      menuName,
      path: `/pages/${path}`,
      menuImagePath: `/menu/${picture}.svg`,
      categoryName,
      description,
      userMenuId: user.menuIds.includes(menuId) ? menuId : 0,
      /** 1: the person can add this tile only after an approval. */
      auditFlag: hasGroupRole || (extraRole && hasRole(user, extraRole)) ? 0 : 1,
    }))
  })
}

/**
 * Relies on 0 never being a tile id, because 0 marks a tile that isn't on the workbench. The order
 * is that of the catalogue, not of `menuIds`, and stored ids that the catalogue no longer has drop
 * out.
 */
export const menusOf = (user: User) => catalogueFor(user).filter(menu => menu.userMenuId)

/** Refuses a change by a person who doesn't have the screen's tile on the workbench. */
export function mustHaveTile(user: User, path: string): void {
  // Compares the whole path, including a query: `loan/personList?loanType=2` (tile 120) doesn't
  // open `loan/personList` (tile 36). Where tiles share a path, one of them is enough, such as 54
  // or 88 for `settlement/payment`. When a path changes in the catalogue, callers must pass the
  // new one, or they refuse everybody.
  if (!menusOf(user).some(menu => menu.path === `/pages/${path}`)) refuse('请先在菜单设置中添加该功能')
}
