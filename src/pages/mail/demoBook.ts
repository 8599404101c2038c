/*
 * Provides a fixed address book that is built in memory from a table of names, so that groups and
 * search work without a request.
 */
import type { AddressBook } from './books'

const names = {
  A: ['安然', '艾青'],
  B: ['白露', '包宏'],
  C: ['陈晨', '程远'],
  D: ['丁宁', '董洁'],
  G: ['高原', '顾盼'],
  L: ['李想', '林帆'],
  S: ['宋词', '孙晴'],
  W: ['王朗', '吴桐'],
  X: ['夏雨', '徐来'],
  Y: ['杨帆', '叶青'],
  Z: ['张弛', '周游'],
}

/**
 * Numbers are made from the positions: the second name under C is in group 2 at place 1, so
 * 13900001000 + 2 * 10 + 1 gives 13900001021.
 */
const groups = Object.entries(names).map(([letter, people], group) => ({
  letter,
  list: people.map((nickName, place) => ({
    nickName,
    phonenumber: String(13900001000 + group * 10 + place),
  })),
}))
const everyone = groups.flatMap(group => group.list)
const frequent = ['林帆', '王朗', '周游'].map(name => everyone.find(each => each.nickName === name)!)

/** Shows reviewers of the app how the address book works, without the company's people. */
export const demoBook: AddressBook = {
  groups: async () => [{ letter: '常用联系人', list: frequent }, ...groups],
  search: async text => {
    const wanted = text.toLowerCase()
    return everyone.filter(
      ({ nickName, phonenumber }) => nickName.toLowerCase().includes(wanted) || phonenumber.includes(wanted),
    )
  },
}
