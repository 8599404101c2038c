import type { Codes } from '@/common/codes'

// The names of the codes in a customer's record.

export const products: Codes = { 1: '粉剂', 2: '粒剂' }
export const owners: Codes = { 0: '国有', 1: '民营', 2: '外资', 3: '港澳' }
export const genres: Codes = { 1: '代理商', 2: '项目用户', 3: '使用单位' }
export const sizes: Codes = { 1: '大型', 2: '中型', 3: '小型', 4: '微型' }
