import { addressBook, type Contact, type ContactGroup } from '@/api/workbench'
import { settings } from '@/common/settings'

export interface AddressBook {
  groups: () => Promise<ContactGroup[]>
  search: (text: string) => Promise<Contact[]>
}

const companyBook: AddressBook = {
  async groups() {
    // People without an initial are found by searching only.
    return (await addressBook()).filter(group => group.letter !== ' ')
  },
  async search(text) {
    return (await addressBook(text)).flatMap(group => group.list)
  },
}

/** The company's people; made-up ones for the test account. */
export async function bookFor(nickName?: string): Promise<AddressBook> {
  const isTest = !!settings.testAccount && nickName === settings.testAccount
  return isTest ? (await import('./demoBook')).demoBook : companyBook
}
