/*
 * Puts the factory area together as one Area object that maps names to functions adding sample
 * data. './routes' is imported purely for its effects. The labour fees are built here from two
 * reasons: the first becomes a draft filed two days ago, the second a sent application filed three
 * days ago.
 */
import { addSamples } from '../../sampleDocuments'
import type { Area } from '../area'
import { addSampleInspections } from './laboratory'
import { addSamplePrices } from './priceSample'
import { addSampleProductInspections } from './productLaboratory'
import { addSampleProduction } from './production'
import './routes'
import { addSampleReceipts } from './stock'

/** Adds the factory's applications for labour fees. */
const addSampleLabourFees = () =>
  addSamples(
    ['卸车临时装卸工费用', '消化器清理临时用工'].map((reason, index) => ({
      flowType: 'laborFeeApplication',
      by: '吴刚',
      filed: [2 + index, '09:40'],
      isDraft: index === 0,
      fields: {
        reason,
        companyId: 102,
        remark: '',
        fileKeys: '',
        details: [
          {
            nickName: '周桂林',
            laborName: '临时用工',
            requiredMoney: '600',
            tax: '0',
            netMoney: '600.00',
            idNumber: '320282198503120417',
            phoneNumber: '13915300126',
            remarks: '',
          },
        ],
      },
    })),
  )

/**
 * The functions are listed, not called, so importing this module adds no samples.
 */
export const factory: Area = {
  samples: {
    prices: addSamplePrices,
    inspections: addSampleInspections,
    productInspections: addSampleProductInspections,
    production: addSampleProduction,
    factoryLabour: addSampleLabourFees,
    materialReceipts: addSampleReceipts,
  },
}
