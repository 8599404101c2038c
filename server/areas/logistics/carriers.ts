/** The companies that carry goods, with their vehicles and the drivers of each vehicle. */
const carriers: [company: string, vehicles: [plate: string, drivers: [name: string, phone: string][]][]][] = [
  [
    'Veltora智运物流',
    [
      ['苏B48121', [['马强', '13800000011'], ['郑海', '13800003002']]],
      ['苏B48122', [['冯军', '13800003003']]],
    ],
  ],
  ['宜兴顺达运输', [['苏B77310', [['陆建平', '13700004101'], ['沈国华', '13700004102']]]]],
  ['唐山冀东货运', [['冀B31872', [['韩铁柱', '13700004201']]], ['冀B31905', [['孟庆丰', '13700004202']]]]],
] // prettier-ignore

interface TransportNode {
  id: number
  /** The id of the vehicle's company, or of the driver's vehicle. */
  pid: number
  /** 1: company, 2: vehicle, 3: driver. */
  level: 1 | 2 | 3
  isDel: 0
  name: string
  phone?: string
  idCard?: string
}

let lastId = 0
function node(
  level: 1 | 2 | 3,
  pid: number,
  name: string,
  fields: Partial<TransportNode> = {},
): TransportNode {
  return { id: ++lastId, pid, level, isDel: 0, name, ...fields }
}

/** All companies, vehicles and drivers in one list. `pid` says what each belongs to. */
export const transportNodes = carriers.flatMap(([name, vehicles]) => {
  const company = node(1, 0, name)
  return [
    company,
    ...vehicles.flatMap(([plate, drivers]) => {
      const vehicle = node(2, company.id, plate)
      const crew = drivers.map(([driver, phone], index) =>
        node(3, vehicle.id, driver, { phone, idCard: `3202821986051${phone.slice(-4)}${index}` }),
      )
      return [vehicle, ...crew]
    }),
  ]
})
