import { checkPhone, type Check } from '@/common/checks'
import type { Picture } from '@/common/files'
import type { Id, Option } from '@/common/options'

export type { Check, Id, Option }

// One language for whatever is entered, in forms, filters and approvers' hands: each kind of field says what it
// holds, and the table in kinds.ts what draws it. `Doc` is the record that holds the values.

/** A value, or how it follows from the document. */
export type From<Doc, Value = string> = Value | ((doc: Doc) => Value)

/** The keys under which a document holds such a value. */
export type KeyOf<Doc, Value> = {
  [Key in keyof Doc & string]-?: NonNullable<Doc[Key]> extends Value ? Key : never
}[keyof Doc & string]

export type Field<Doc> =
  TextField<Doc> | NumberField<Doc> | ChoiceField<Doc> | DateField<Doc> | FilesField<Doc>

/** One of these stands in every row of a document, and tells which kind of row it is. */
type Mark = 'value' | 'key' | 'run' | 'component'
export type Without<Others extends Mark> = { [Other in Others]?: undefined }

/** What all fields have in common. */
export interface Input<Doc, Value> extends Without<'value' | 'run' | 'component'> {
  key: KeyOf<Doc, Value>
  /** Without one, the section's title names the field. */
  label?: From<Doc>
  /** What `required` says, or 请输入 (请选择) and the label, unless told. */
  placeholder?: From<Doc>
  /** A word of help below. */
  hint?: From<Doc>
  /** Shown when there is nothing to choose, or to read. */
  none?: string
  when?: (doc: Doc) => unknown
  /** True, or the sentence that asks for the value where 请输入 and the label won't do. */
  required?: From<Doc, boolean | string>
  /** Checked once the field holds a value, from top to bottom. */
  checks?: (doc: Doc) => Check[]
  /**
   * The field that comes first: when its value changes, this one is emptied. For days and times: this one can't be
   * earlier than that one, and is emptied only if it is.
   */
  after?: (keyof Doc & string) | (keyof Doc & string)[]
  /** Worked out of other fields whenever they change the result; in between it may be typed over. */
  follows?: (doc: Doc) => Value | undefined
  /** It only follows: nobody types it. */
  fixed?: boolean
  /**
   * What else the user's entry fills in. `chosen` is the option's record if it has one, what the
   * server has read in a picture, else the value.
   */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- whoever writes it names what is chosen
  fills?: (chosen: any, doc: Doc) => Partial<Doc> | Promise<Partial<Doc>>
}

export interface TextField<Doc> extends Input<Doc, string> {
  /** A phone is a mobile one: its number is checked without being told. */
  kind: 'text' | 'area' | 'phone' | 'rich' | 'approvals'
  max?: number
}

export interface NumberField<Doc> extends Input<Doc, Id> {
  kind: 'number' | 'money'
  unit?: string
  /** Two unless told. */
  decimals?: number
  /** 0 unless told. */
  min?: number
  max?: number
  /** Buttons on both sides change it by so much. */
  step?: number
}

export interface ChoiceField<Doc> extends Input<Doc, Id | Id[]> {
  /** One or several, side by side (radio, tags) or in a picker (choice, choices); several joined by ",". */
  kind: 'radio' | 'tags' | 'choice' | 'choices'
  options: Options<Doc>
  /** Where the chosen label is kept. */
  nameKey?: KeyOf<Doc, string>
  /** A name that isn't among the options may be typed. */
  allowAdd?: boolean
  /** The most that can be chosen. */
  max?: number
}

/** A list, what gives or loads it, or a search where it is too long to load. */
export type Options<Doc> =
  | readonly (Option | string)[]
  | ((doc: Doc) => readonly (Option | string)[] | Promise<readonly (Option | string)[]>)
  | { search: (text: string) => Promise<Option[]> }

export interface DateField<Doc> extends Input<Doc, string> {
  /** A moment is a day with its time. A half day that comes after another ends the period begun there. */
  kind: 'date' | 'time' | 'moment' | 'halfDay' | 'month'
  /** For two days or months chosen at once: where the second is kept. */
  endKey?: KeyOf<Doc, string>
  min?: From<Doc>
  max?: From<Doc>
  /** What to write under the days of a month "YYYY-MM". */
  marks?: (month: string, doc: Doc) => Promise<Record<string, string>>
}

export interface FilesField<Doc> extends Input<Doc, string | Picture[]> {
  /**
   * Files are held by their keys, pictures by their addresses, joined by ",". Pictures are photos, which are sent no
   * larger than they have to be; what has to stay as it is, such as an invoice, is a file.
   */
  kind: 'files' | 'pictures'
  accept?: string[]
  /** The most there can be. */
  count?: From<Doc, number>
  /** Pictures that get names are held as a list. */
  named?: boolean
  /** Where they are sent, if not the usual way, and as which field of the form. */
  path?: string
  as?: string
  /** Further fields of the form that a file is sent with. */
  extra?: (doc: Doc) => object | Promise<object>
  /** Pictures whose record keeps their keys. */
  holds?: 'key'
  size?: PictureSize
}
/** Papers stand two side by side, in the shape of cards; what has to be read without a tap is large. */
export type PictureSize = 'paper' | 'large'

/** Documents as the engine reads them: whatever their definitions say they hold. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- definitions are typed where they are written
export type AnyDoc = Record<string, any>
export type AnyField = Field<AnyDoc>

/** The fields that come before this one. */
export const precedentsOf = ({ after = [] }: { after?: string | string[] }) => [after].flat()

export const from = <Doc, Value>(given: From<Doc, Value>, doc: Doc): Value =>
  typeof given === 'function' ? (given as (doc: Doc) => Value)(doc) : given

/** 0 is a value: someone has entered it. */
export const isNone = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

const typed: AnyField['kind'][] = ['text', 'area', 'phone', 'rich', 'number', 'money']
/** All other kinds are chosen. */
export const isTyped = ({ kind }: AnyField) => typed.includes(kind)

/** 请输入 or 请选择 and what is asked for. */
export function asks(field: AnyField, doc: AnyDoc, title = ''): string {
  const required = from(field.required, doc)
  if (typeof required === 'string' && required) return required
  const verb = field.kind === 'files' || field.kind === 'pictures' ? '请上传' : '请选择'
  return (isTyped(field) ? '请输入' : verb) + (from(field.label, doc) ?? title)
}

/** What stands in the empty field. */
export const placeholderOf = (field: AnyField, doc: AnyDoc, title?: string) =>
  from(field.placeholder, doc) ?? asks(field, doc, title).replace(/[!！]$/, '')

const isBlank = (value: unknown) => isNone(typeof value === 'string' ? value.trim() : value)
/** A name that was typed is a choice too, held as 0; until then 0 is none. */
function isFilled(field: AnyField, doc: AnyDoc): boolean {
  const value = doc[field.key] as unknown
  const canBeTyped =
    'allowAdd' in field && field.allowAdd && field.nameKey && (isBlank(value) || Number(value) === 0)
  return canBeTyped ? !isBlank(doc[field.nameKey!]) : !isBlank(value)
}

const dayForm = /^\d{4}-\d\d/
const timeForm = /^\d\d:\d\d/
/** Whether two values are both days, or both times of a day: then one can lie before the other. */
export const areInOrder = (first: unknown, second: unknown) =>
  [dayForm, timeForm].some(form => form.test(String(first)) && form.test(String(second)))
/** As far as both are told: a day doesn't lie before an hour of the same day. */
export function isBefore(value: unknown, limit: unknown): boolean {
  const length = Math.min(String(value).length, String(limit).length)
  return areInOrder(value, limit) && String(value).slice(0, length) < String(limit).slice(0, length)
}

/** The sentence that a field fails with, if it does. `nameOf` tells what other fields are called. */
export function problemOf(
  field: AnyField,
  doc: AnyDoc,
  title?: string,
  nameOf: (key: string) => string = () => '',
): string | undefined {
  const { endKey } = field as { endKey?: string }
  const isMissing = !isFilled(field, doc) || (!!endKey && isNone(doc[endKey]))
  if (isMissing) return from(field.required, doc) ? asks(field, doc, title) : undefined
  if (endKey && String(doc[field.key]) > String(doc[endKey])) return '结束日期不能早于开始日期'
  const failing = field.checks?.(doc).find(([holds]) => !holds)?.[1]
  const label = from(field.label, doc) ?? title ?? ''
  if (!failing && field.kind === 'phone' && !checkPhone(String(doc[field.key]))) return `请输入正确的${label}`
  const start = precedentsOf(field).find(key => isBefore(doc[field.key], doc[key]))
  if (!failing && start) return `${label}不能早于${nameOf(start)}`
  if (failing || !('min' in field || field.kind === 'number' || field.kind === 'money')) return failing
  const { min = 0, max = Infinity } = field as NumberField<AnyDoc>
  if (Number(doc[field.key]) < min) return min ? `${label}不能小于${min}` : `${label}不能为负数`
  if (Number(doc[field.key]) > max) return `${label}不能大于${max}`
}

/** Options as a list, strings as options of themselves. */
export const asOptions = (given: readonly (Option | string)[]): Option[] =>
  given.map(option => (typeof option === 'string' ? { value: option, label: option } : option))

/** Several values as a field keeps them: joined by ",", or a list. */
export const valuesIn = (held: unknown): string[] =>
  (Array.isArray(held) ? held : String(held ?? '').split(/[,，]/))
    .map(value => String(value).trim())
    .filter(Boolean)
