import { addressBook, type Contact, type ContactGroup } from '@/api/common'
import { settings } from '@/common/settings'

export interface AddressBook {
  groups: () => Promise<ContactGroup[]>
  search: (text: string) => Promise<Contact[]>
}

const companyBook: AddressBook = {
  async groups() {
    const { data } = await addressBook()
    // People without an initial are found by searching only.
    return (data ?? []).filter(group => group.letter !== ' ')
  },
  async search(text) {
    const { data } = await addressBook(text)
    return (data ?? []).flatMap(group => group.list)
  },
}

/** The company's people; made-up ones for the test account. */
export async function bookFor(nickName?: string): Promise<AddressBook> {
  const isTest = !!settings.testAccount && nickName === settings.testAccount
  return isTest ? (await import('./demoBook')).demoBook : companyBook
}
