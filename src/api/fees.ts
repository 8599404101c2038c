import { mainClient } from '@/common/request'

/** The union fee of this document has been paid. */
export const confirmFeePayment = (id: number | string) =>
  mainClient.postForm(`datamanager/fee/confirmPay/${id}`)
