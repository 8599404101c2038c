import type { Component } from 'vue'

/**
 * The panels of the business analysis in the order of their tabs. Each is loaded when its tab is first opened:
 * { text: '发货', component: () => import('…/AnnualGoal.vue') }
 */
export const analysisPanels: { text: string; component: () => Promise<{ default: Component }> }[] = [
  { text: '信用', component: () => import('@/areas/customers/CreditAnalysis.vue') },
  { text: '函件', component: () => import('@/areas/customers/LetterAnalysis.vue') },
]
