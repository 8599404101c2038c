/*
 * Builds sample applications for seals, purchases, temporary staff and drawing stamps, and hands
 * them to addSamples. Three small functions fill in the fields that are the same on such forms, so
 * their entries in the list state just what differs. The drawing application writes its fields out
 * in full.
 */
import { companies } from '../../company'
import { addSamples, type Sample } from '../../sampleDocuments'

/**
 * sealType can join several seals with commas. When a personal seal is among them, nameSeal says
 * whose it is.
 */
const seal = (sealUsageContext: string, sealType: string, companyId = 101, nameSeal = '') => ({
  reason: sealUsageContext,
  sealUsageContext,
  sealType,
  nameSeal,
  companyId,
  programId: '',
  salesArea: '',
  annex: '',
})
/**
 * The total is derived from the items, so it can't drift from them: 2 × 5299 + 1 × 3680.5 gives
 * 14278.5 for the sample below, within the fixed budget of 20000.
 */
const assets = (
  reason: string,
  items: [name: string, specification: string, count: number, price: number][],
) => ({
  application: {
    reason,
    detailReason: reason,
    supplierList: '京诚信息技术有限公司、宏远办公设备有限公司',
    budget: 20000,
    type: '0',
    programId: '',
    relationIds: '',
    attachmentIds: '',
    totalAmount: items.reduce((sum, [, , count, price]) => sum + count * price, 0),
  },
  contractCompany: companies[0],
  items: items.map(([assetName, specification, quantity, unitPrice]) => ({
    assetName,
    specification,
    quantity,
    unitPrice,
    intendedUser: '林晓',
  })),
})
/**
 * The position in names keeps the numbers apart: the first person's id and phone numbers end in 30
 * and 0, the second's in 31 and 1.
 */
const labor = (reason: string, names: string[]) => ({
  reason,
  companyId: 101,
  remark: '',
  fileKeys: '',
  details: names.map((nickName, index) => ({
    nickName,
    laborName: '会议服务',
    requiredMoney: '800',
    tax: '0',
    netMoney: '800.00',
    idNumber: `1101011990010112${30 + index}`,
    phoneNumber: `1371234567${index}`,
    remarks: '',
  })),
})

/**
 * filed holds how many days ago a document was filed, then the time of day.
 */
const samples: Sample[] = [
  {
    flowType: 'sealApplication',
    by: '林晓',
    filed: [1, '11:05'],
    fields: seal('与唐山嘉盛签订年度供货合同', '公司印章,合同章'),
  },
  {
    flowType: 'sealApplication',
    by: '林晓',
    filed: [15, '15:30'],
    fields: seal('投标文件用印', '公司印章,人名章', 101, '赵磊'),
    moves: [
      ['周明', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
  {
    flowType: 'assetsApplication',
    by: '林晓',
    filed: [2, '10:25'],
    fields: assets('档案室更换电脑与扫描仪', [
      ['台式电脑', '14代处理器，16G内存', 2, 5299],
      ['高速扫描仪', 'A4双面', 1, 3680.5],
    ]),
  },
  {
    flowType: 'laborFeeApplication',
    by: '林晓',
    filed: [3, '16:15'],
    fields: labor('客户技术交流会临时服务人员', ['李桂芳', '王建军']),
  },
  {
    flowType: 'drawingSealApplication',
    by: '刘洋',
    filed: [1, '14:50'],
    fields: {
      programName: '唐山工厂扩建项目',
      type: '0,2',
      reason: '竣工资料归档出图',
      sealContents: [
        { name: '脱酸系统总装图', quantity: 12, copies: 4 },
        { name: '电气原理图', quantity: 8, copies: 4 },
      ],
      remark: '请于周五前完成',
      fileKeys: '',
    },
  },
]

/**
 * A function, so that loading the module adds nothing by itself.
 */
export const addSampleSupplies = () => addSamples(samples)
