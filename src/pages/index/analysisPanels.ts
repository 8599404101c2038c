import type { Component } from 'vue'

/** The panels of the business analysis in the order of their tabs. Each is loaded when its tab is first opened. */
export const analysisPanels: { text: string; component: () => Promise<{ default: Component }> }[] = [
  { text: '发货', component: () => import('@/areas/sales/AnnualGoal.vue') },
  { text: '信用', component: () => import('@/areas/customers/CreditAnalysis.vue') },
  { text: '资金', component: () => import('@/areas/finance/FundDailyReport.vue') },
  { text: '原料', component: () => import('@/areas/factory/PriceCharts.vue') },
  { text: '函件', component: () => import('@/areas/customers/LetterAnalysis.vue') },
]
