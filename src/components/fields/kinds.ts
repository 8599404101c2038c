import type { Component } from 'vue'
import ApprovalsField from './ApprovalsField.vue'
import ChoiceField from './ChoiceField.vue'
import DateField from './DateField.vue'
import type { AnyField } from './fields'
import FilesField from './FilesField.vue'
import NumberField from './NumberField.vue'
import RichField from './RichField.vue'
import SideField from './SideField.vue'
import TextField from './TextField.vue'

/** What draws each kind of field. */
export const kinds: Record<AnyField['kind'], Component> = {
  text: TextField,
  area: TextField,
  phone: TextField,
  rich: RichField,
  approvals: ApprovalsField,
  number: NumberField,
  money: NumberField,
  radio: SideField,
  tags: SideField,
  choice: ChoiceField,
  choices: ChoiceField,
  date: DateField,
  time: DateField,
  moment: DateField,
  halfDay: DateField,
  month: DateField,
  files: FilesField,
  pictures: FilesField,
}
