import { checkPhone, failingIn, type Check } from '@/common/checks'
import type { Picture } from '@/common/files'
import type { Id, Option } from '@/common/options'

export type { Check, Id, Option }

// The definitions of fields, the same for forms, filters and the entries of approvers. The table in kinds.ts names the
// component that draws each kind of field. `Doc` is the record with the values.

/** A fixed value, or a function that works it out from the document. */
export type From<Doc, Value = string> = Value | ((doc: Doc) => Value)

/** The keys of a document whose values have this type. */
export type KeyOf<Doc, Value> = {
  [Key in keyof Doc & string]-?: NonNullable<Doc[Key]> extends Value ? Key : never
}[keyof Doc & string]

export type Field<Doc> =
  TextField<Doc> | NumberField<Doc> | ChoiceField<Doc> | DateField<Doc> | FilesField<Doc>

/** Every row of a document has exactly one of these properties. It tells the kind of row. */
type Mark = 'value' | 'key' | 'run' | 'component'
/** The marks of other kinds, which a row must not have. */
export type Without<Marks extends Mark> = { [Name in Marks]?: undefined }

/** The properties that all fields have. */
export interface Input<Doc, Value> extends Without<'value' | 'run' | 'component'> {
  key: KeyOf<Doc, Value>
  /** A field without a label is named by its section's title. */
  label?: From<Doc>
  /** By default the sentence in `required`, or 请输入 (请选择) with the label. */
  placeholder?: From<Doc>
  /** A line of help below the field. */
  hint?: From<Doc>
  /** Shown if there are no options, or if a reader finds the field empty. */
  none?: string
  when?: (doc: Doc) => unknown
  /** True, or the sentence that asks for the value if 请输入 with the label doesn't fit. */
  required?: From<Doc, boolean | string>
  /** Whether the field has the mark of a required one. By default it has it if it is required. */
  marked?: From<Doc, boolean>
  /** Run if the field has a value. The first check that fails gives the notice. */
  checks?: (doc: Doc) => Check[]
  /**
   * The key of an earlier field that this one depends on. When the earlier value changes, this field is emptied. If
   * both are days or times, this one can't lie before the earlier one, and is emptied only if it would.
   */
  after?: (keyof Doc & string) | (keyof Doc & string)[]
  /** Works out the value from other fields when their change gives a new result. The user may type another value. */
  follows?: (doc: Doc) => Value | undefined
  /** The user can't change the value: `follows` alone gives it, or the first value of a filter stays. */
  fixed?: boolean
  /**
   * What follows from the user's entry: values for other fields, or its own put in order. `chosen` is the record of the
   * chosen option, or the texts that the server has recognised in a picture, or else the value. For a field of a line
   * the whole document comes last.
   */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each definition gives `chosen` its own type
  fills?: (chosen: any, doc: Doc, whole: any) => Partial<Doc> | Promise<Partial<Doc>>
}

export interface TextField<Doc> extends Input<Doc, string> {
  /** A `phone` must be a valid mobile number; it needs no check of its own. */
  kind: 'text' | 'area' | 'phone' | 'rich' | 'approvals'
  max?: number
  /** Behind a `text`. */
  unit?: string
}

export interface NumberField<Doc> extends Input<Doc, Id> {
  kind: 'number' | 'money'
  unit?: From<Doc, string | undefined>
  /** By default 2 for money and padded numbers, and as many as are typed for others. */
  decimals?: number
  /** Once the field is left, the number is rounded to its decimals, and all of them show: 12.50. */
  padded?: boolean
  /** By default 0. */
  min?: number
  max?: number
  /** Adds the buttons − and +, which change the number by this step. */
  step?: number
}

export interface ChoiceField<Doc> extends Input<Doc, Id | Id[]> {
  /**
   * The options of `radio` (one choice) and `tags` (several) stand side by side; those of `choice` (one) and `choices`
   * (several) open in a list. Several values are joined by ",".
   */
  kind: 'radio' | 'tags' | 'choice' | 'choices'
  options: Options<Doc>
  /** The key for the label of the chosen option, if the document stores it too. */
  nameKey?: KeyOf<Doc, string>
  /** The user may type a name that isn't among the options. */
  allowAdd?: boolean
  /** How several choices show, if not side by side: A 等3个, or below the field, each on a line of its own. */
  severalAs?: 'number' | 'lines'
  /** The word on the button that confirms several choices. {n} stands for their number: 确定 ({n}). */
  confirmText?: string
  /** The largest number of choices. */
  max?: number
  /** The title of the list that opens. By default the label. */
  listTitle?: From<Doc>
  /** What a search in that list asks for, and what it says if nothing is found. */
  searchWords?: { hint: string; emptyText: string; startText?: string }
  /**
   * Why the user can't choose yet: a tap shows this sentence, an empty one says nothing. Options side by side are asked
   * about one by one.
   */
  locked?: (doc: Doc, option?: Option) => string | undefined
}

/** A list of options, a function that makes or loads it, or a search if the list is too long to load. */
export type Options<Doc> =
  | readonly (Option | string)[]
  | ((doc: Doc) => readonly (Option | string)[] | Promise<readonly (Option | string)[]>)
  | {
      search: (text: string) => Promise<Option[]>
      /** The options that show before the user searches. */
      first?: () => Promise<Option[]>
    }

export interface DateField<Doc> extends Input<Doc, string> {
  /** A `moment` is a day with its time. A `halfDay` with `after` is the end of a period, any other one a start. */
  kind: 'date' | 'time' | 'moment' | 'halfDay' | 'month'
  /** How a chosen half day reads. By default as YYYY-MM-DD HH:mm. */
  shownAs?: (time: string) => string
  /** The end of a period can be chosen while its start is still empty. */
  beforeStart?: true
  /** Makes the field a range of days or months: the key for its end. */
  endKey?: KeyOf<Doc, string>
  /** Of a time: the key of its day, which stands before it and can't be changed. */
  dayKey?: KeyOf<Doc, string>
  min?: From<Doc>
  max?: From<Doc>
  /** Loads the texts below the days of a month "YYYY-MM". */
  marks?: (month: string, doc: Doc) => Promise<Record<string, string>>
}

export interface FilesField<Doc> extends Input<Doc, string | Picture[]> {
  /**
   * The document stores the keys of `files` and the addresses of `pictures`, joined by ",". Pictures are made smaller
   * before they are sent; a picture that must stay unchanged, such as an invoice, belongs to `files`.
   */
  kind: 'files' | 'pictures'
  accept?: string[]
  /** The largest number of files. */
  count?: From<Doc, number>
  /** The words on the button that adds files. By default 选择附件. */
  buttonText?: string
  /** The notice when this many chosen pictures have arrived at the server. */
  arrived?: (count: number) => string
  /** Asks before a picture is removed, and says when it is. */
  removal?: { question: string; done?: string }
  /** The user can name each picture. The document then stores a list of pictures. */
  named?: boolean
  /** The path that files are sent to, if not the usual one. */
  path?: string
  /** The name under which a request carries the file. By default "file". */
  formField?: string
  /** Further form fields that are sent with a file. */
  extra?: (doc: Doc) => object | Promise<object>
  /** The document stores the keys of the pictures in place of their addresses. */
  storesKeys?: boolean
  size?: PictureSize
}
/** A `paper` has the shape of a card, with two side by side. A `large` picture can be read without a tap. */
export type PictureSize = 'paper' | 'large'

/** A document of any type. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- definitions are typed where they are written
export type AnyDoc = Record<string, any>
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- the engine takes fields of any document
export type AnyField = Field<any>

/** The keys of the fields that this one depends on. */
export const precedentsOf = ({ after = [] }: { after?: string | string[] }) => [after].flat()

/** Works out a property that may be a function of the document. */
export const from = <Doc, Value>(source: From<Doc, Value>, doc: Doc): Value =>
  typeof source === 'function' ? (source as (doc: Doc) => Value)(doc) : source

/** Whether a field has no value. The number 0 is a value. */
export const isNone = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

const typedKinds: AnyField['kind'][] = ['text', 'area', 'phone', 'rich', 'number', 'money']
/** Whether the user types the value. In all other fields they choose it. */
export const isTyped = ({ kind }: AnyField) => typedKinds.includes(kind)

/** The sentence that asks for a value: 请输入, 请选择 or 请上传 with the label. */
function sentenceFor(field: AnyField, doc: AnyDoc, title = ''): string {
  const required = from(field.required, doc)
  if (typeof required === 'string' && required) return required
  const verb = field.kind === 'files' || field.kind === 'pictures' ? '请上传' : '请选择'
  return (isTyped(field) ? '请输入' : verb) + (from(field.label, doc) ?? title)
}

/** The text in an empty field. */
export const placeholderOf = (field: AnyField, doc: AnyDoc, title?: string) =>
  from(field.placeholder, doc) ?? sentenceFor(field, doc, title).replace(/[!！]$/, '')

const isBlank = (value: unknown) => isNone(typeof value === 'string' ? value.trim() : value)
/** For a typed name that isn't among the options the value is 0, so 0 counts as filled in only with a name. */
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
/** With two digits in each hour times compare as texts. A stored one may have a single digit: 2025-03-04 9. */
const withWholeHour = (time: unknown) => String(time).replace(/ (?=\d$)/, ' 0')
/** Compares two days or times. A day without a time isn't before a time of the same day. */
export function isBefore(value: unknown, limit: unknown): boolean {
  const [first, second] = [withWholeHour(value), withWholeHour(limit)]
  const length = Math.min(first.length, second.length)
  return areInOrder(value, limit) && first.slice(0, length) < second.slice(0, length)
}

/** The sentence about a missing or wrong value, if there is one. `nameOf` gives the names of other fields. */
export function problemOf(
  field: AnyField,
  doc: AnyDoc,
  title?: string,
  nameOf: (key: string) => string = () => '',
): string | undefined {
  const { endKey } = field as { endKey?: string }
  const isMissing = !isFilled(field, doc) || (!!endKey && isNone(doc[endKey]))
  if (isMissing) return from(field.required, doc) ? sentenceFor(field, doc, title) : undefined
  if (endKey && String(doc[field.key]) > String(doc[endKey])) return '结束日期不能早于开始日期'
  const failing = failingIn(field.checks?.(doc))
  const label = from(field.label, doc) ?? title ?? ''
  if (!failing && field.kind === 'phone' && !checkPhone(String(doc[field.key]))) return `请输入正确的${label}`
  const start = precedentsOf(field).find(key => isBefore(doc[field.key], doc[key]))
  if (!failing && start) return `${label}不能早于${nameOf(start)}`
  if (failing || !('min' in field || field.kind === 'number' || field.kind === 'money')) return failing
  const { min = 0, max = Infinity } = field as NumberField<AnyDoc>
  if (Number(doc[field.key]) < min) return min ? `${label}不能小于${min}` : `${label}不能为负数`
  if (Number(doc[field.key]) > max) return `${label}不能大于${max}`
}

/** Makes options from plain texts: the text is both value and label. */
export const asOptions = (choices: readonly (Option | string)[]): Option[] =>
  choices.map(choice => (typeof choice === 'string' ? { value: choice, label: choice } : choice))

/** The chosen values of a field, which stores them as a list or joined by ",". */
export const valuesIn = (stored: unknown): string[] =>
  (Array.isArray(stored) ? stored : String(stored ?? '').split(/[,，]/))
    .map(value => String(value).trim())
    .filter(Boolean)
/** What is chosen in a field. Where only one choice is possible, a comma belongs to its name. */
export const chosenIn = ({ kind, key }: ChoiceField<AnyDoc>, doc: AnyDoc): string[] =>
  valuesIn(kind === 'choices' || kind === 'tags' ? doc[key] : [doc[key] ?? ''])
