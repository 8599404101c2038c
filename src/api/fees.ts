import { mainClient } from '@/common/request'

/** Marks the union fee of a document as paid. */
export const confirmFeePayment = (id: number | string) =>
  mainClient.postForm(`datamanager/fee/confirmPay/${id}`)
