import type { Component } from 'vue'

/**
 * The panels of the business analysis in the order of their tabs. Each is loaded when its tab is first opened.
 */
export const analysisPanels: { text: string; component: () => Promise<{ default: Component }> }[] = [
  { text: '发货', component: () => import('@/areas/sales/AnnualGoal.vue') },
]
