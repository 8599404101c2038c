/*
 * Lists customers ten to a page, searchable by company name; opening one leads to the goods page,
 * which gets the customer's id as `customerId`.
 */
import { getRows } from '@/api/requests'
import type { Id, List } from '@/documents/shapes'
import { open } from '@/host'

interface Customer {
  id: Id
  companyname: string
}

/** The customers for whom the user can order. */
export const dispatchCustomers: List<Customer> = {
  title: '客户列表',
  search: { key: 'companyname', placeholder: '请输入客户名称' },
  heading: 'companyname',
  rows: [],
  pageSize: 10,
  request: query => getRows('datamanager/customer/listforapp', query),
  open: ({ id }) => open('/pages/send/goods', { customerId: id }),
}
