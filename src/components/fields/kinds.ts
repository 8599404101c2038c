import type { Component } from 'vue'
import { late } from '@/host'
import ChoiceField from './ChoiceField.vue'
import DateField from './DateField.vue'
import type { AnyField } from './fields'
import NumberField from './NumberField.vue'
import ButtonsField from './ButtonsField.vue'
import TextField from './TextField.vue'

const FilesField = late(() => import('./FilesField.vue')) as Component

/** The component for each kind of field. Those that only forms need load late, so that lists don't wait for them. */
export const kinds: Record<AnyField['kind'], Component> = {
  text: TextField,
  area: TextField,
  phone: TextField,
  rich: late(() => import('./RichField.vue')) as Component,
  approvals: late(() => import('./ApprovalsField.vue')) as Component,
  number: NumberField,
  money: NumberField,
  radio: ButtonsField,
  tags: ButtonsField,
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
