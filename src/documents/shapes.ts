import type { Component } from 'vue'
import type { Change } from '@/api/requests'
import type { FlowRecord } from '@/api/workflow'
import type {
  ChoiceField,
  Check,
  Field,
  From,
  Id,
  Input,
  KeyOf,
  Option,
  PictureSize,
  Without,
} from '@/components/fields/fields'
import type { DecisionHooks } from '@/composables/useDecision'
import type { FlowTypeKey } from './flowTypes'

export type * from '@/components/fields/fields'
export type { DecisionHooks }

// A definition describes screens: a Page shows one document in sections of rows, a List many as cards, and a
// DocumentKind is a list, a form and a detail with an approval behind them. `Doc` is what a document holds:
//
//   const note: Page<{ id?: Id; text: string }> = {
//     title: '笔记',
//     load: id => getById('datamanager/note', id),
//     sections: [{ rows: [{ key: 'text', label: '内容', kind: 'area', required: true }] }],
//     actions: [{ label: '保存', run: doc => send('POST datamanager/note', doc), done: '保存成功' }],
//     leave: '', // back to the screen before
//   }
//
// `<PageScreen :page="note" />` is then the whole screen.

// --- Page: a document to read or to fill in, on a screen or in a sheet ---

export interface Page<Doc> {
  title?: From<Doc>
  /**
   * Of a sheet: the record that it belongs to, such as an order's number. It stands below the title, and each record
   * has a draft of its own.
   */
  about?: string
  /** The head of the document: its name, and beside it the `tag` with its state. */
  heading?: Shown<Doc>['value']
  tag?: (doc: Doc) => Tag | undefined
  /** The document is only read: its fields can't be changed, whatever its buttons do. Any other page is a form. */
  readonly?: boolean
  load?: (id: string) => Promise<Doc>
  /** The first values of a new document. In a sheet for a stored one: the record with its id, as `load` answers it. */
  initial?: () => Partial<Doc> | Promise<Partial<Doc>>
  /** Values for the empty fields of a stored document. */
  presets?: (doc: Doc) => Partial<Doc>
  sections: Section<Doc>[]
  /** The buttons at the foot. The last one is the main one. */
  actions?: Action<Doc>[]
  /**
   * The address of the list that opens after a save; "" goes back to the screen before. A `readonly` page goes back
   * after a `danger` button, since what was deleted can't be shown.
   */
  leave?: From<Doc>
  /** The notice when a required field is empty. By default the first field's own sentence. */
  missing?: string
  /**
   * Loads the user's newest records, the newest first. After a lost reply the app looks there for the record that was
   * sent, so that nothing is saved twice.
   */
  newestRecords?: (doc: Doc) => Promise<Partial<Doc>[]>
  /**
   * The list of `newestRecords` may not show this user every record. If the sent one isn't there, the user is asked.
   */
  hidesRecords?: boolean
  /** Whether a found record is the sent one. By default their fields are compared. */
  isSent?: (found: Doc, sent: Doc) => boolean
  /** Whether the document can't be saved any more; a sentence that it answers is shown as the reason. */
  closed?: (doc: Doc) => unknown
  /** Saves every half a minute, once the fields in `needs` are filled in. `run` answers the document's id. */
  autosave?: { needs: (keyof Doc & string)[]; run: (doc: Doc) => Promise<{ id?: Id } | undefined> }
}
export interface Section<Doc> {
  /** Begins a tab with this name. The next sections belong to the same tab. */
  tab?: string
  /** The page opens at this tab, not at the first one. */
  isOpened?: boolean
  title?: From<Doc>
  /** A mark beside the title. */
  tag?: (doc: Doc) => Tag | undefined
  /** Shown only while this holds. Rows and actions have the same. */
  when?: (doc: Doc) => unknown
  rows?: Row<Doc>[]
  /** The title shows even if none of the rows does. */
  showsEmpty?: true
  /** What a tap anywhere on the section's card does. */
  open?: (doc: Doc) => unknown
  /** Shown in rows without a value. A row's own `none` replaces it. */
  none?: string
  /** Sentences that always show. */
  notes?: string[]
  /** The texts that approvers write, one for each node of the flow. A form doesn't show them. */
  opinions?: Opinion<Doc>[]
  /** Of the nodes before the current one, those without an opinion show too. */
  emptyOpinions?: boolean
  /** On an approver's card it stands below the last approver, not with the document. */
  belowReviewers?: boolean
}

/**
 * One property tells what a row is: with a `value` it shows something, with a `key` it is a field (or, if its kind is
 * 'lines', a list within the document), with `run` it is a button, and with a `component` anything else.
 */
export type Row<Doc> = Shown<Doc> | Field<Doc> | Lines<Doc> | Action<Doc> | Custom<Doc>

export interface Shown<Doc> extends Without<'key' | 'run' | 'component'> {
  /** A key of the document, or a function of the document. */
  value: (keyof Doc & string) | ((doc: Doc) => unknown)
  label?: From<Doc>
  kind?: ShownKind
  /** Of a folded text: how many lines show. By default one. */
  lines?: number
  unit?: string
  /** Of pictures. */
  size?: PictureSize
  /** Of files: the word 查看 stands behind each name. */
  viewed?: boolean
  /** Shown when there is no value. Without it an empty row is left out. */
  none?: string
  when?: (doc: Doc) => unknown
  /** How good the news is. `info` is for what matters more than the other rows. */
  tone?: (doc: Doc) => Tone | undefined
  /** The value is bold. */
  strong?: boolean
  /** In a form the row has the mark of a required field. */
  marked?: boolean
  /** What a tap on the value does. */
  open?: (doc: Doc) => unknown
  /** The word behind a text that a tap copies, in place of a sign. */
  copyWord?: string
}
/** How a value is drawn. */
export type ShownKind =
  /** As it is. The default. */
  | 'text'
  /** A long text, below its label. */
  | 'block'
  /** A long text of which the first lines show until it is tapped. */
  | 'folded'
  /** A phone number that `open` calls. */
  | 'phone'
  /** A text that `open` copies. */
  | 'copy'
  /** Formatted text. */
  | 'html'
  /** A word on a coloured ground. The value is the word or a whole `Tag`; a list of them gives several. */
  | 'tag'
  /** 1,234.50 */
  | 'money'
  /** 壹仟贰佰叁拾肆元伍角 */
  | 'capitals'
  /** A day; a stored time is cut off. */
  | 'date'
  /** A day with its time, as it was stored. */
  | 'time'
  /** A day with its time, to the minute. */
  | 'minute'
  /** Attachments, from their keys or from a list of files. */
  | 'files'
  /** Attachments, shown as pictures. */
  | 'pictures'
  /** Links to other approval documents. */
  | 'approvals'
export type Tone = 'plain' | 'info' | 'good' | 'wait' | 'bad'
export type Reader = 'applicant' | 'approver'

export interface Custom<Doc> extends Without<'value' | 'key' | 'run'> {
  /** Gets `doc` and `reader` as properties. It may emit `change` with new values of fields. */
  component: Component
  when?: (doc: Doc) => unknown
  checks?: (doc: Doc) => Check[]
}

// --- Lines: a list within the document. Users add and remove its lines in a form; blank lines aren't sent. ---

export type Lines<Doc> = {
  [Key in KeyOf<Doc, object[]>]: LinesOf<Doc, Key, EntryOf<Doc[Key]>>
}[KeyOf<Doc, object[]>]
type EntryOf<List> = NonNullable<List>[number & keyof NonNullable<List>]

interface LinesOf<Doc, Key, Line>
  extends
    Pick<Input<Doc, object[]>, 'hint' | 'none' | 'when' | 'required' | 'checks'>,
    Without<'value' | 'run' | 'component'>,
    Omit<Card<Line>, 'heading' | 'tag' | 'copied' | 'ruled' | 'headingTone'> {
  kind: 'lines'
  key: Key
  /** Names each line, with its number behind. What numbers the lines otherwise is a function of the number. */
  label?: string | ((number: number) => string)
  heading?: (keyof Line & string) | ((line: Line, number: number) => unknown)
  tag?: (line: Line, number: number) => Tag | undefined
  /** Whether a line counts as blank, although something was filled in for the user. An empty line always does. */
  isBlank?: (line: Line) => unknown
  /** Fields that are required in the first line only. */
  requiredInFirst?: (keyof Line & string)[]
  /** The user can't add or remove lines. */
  fixed?: boolean
  addText?: string
  /** Sums over all lines. They stand between the lines and the button that adds one. */
  sums?: Shown<Doc>[]
  /** How notices count the lines, such as 项的: 请输入第2项的姓名. */
  counted?: string
  /** New lines stand above the others. This sentence asks to fill in the first one before another is added. */
  growsUpwards?: string
  /** What a tap on a line's heading does. */
  opens?: Action<Line>
  /**
   * Opens the screen on which new lines are chosen, in place of adding blank ones. `change` puts the chosen lines
   * into the document; after a reload that screen finds the document's draft under the name `kept`.
   */
  choose?: (doc: Doc, change: (fields: Partial<Doc>) => void, kept?: string) => unknown
  /** A sentence about all lines, such as their number. It stands above them. */
  summary?: (doc: Doc) => string
  /** The placeholder of a search box, which shows above many lines and searches their headings. */
  search?: string
  remove?: Partial<Action<Line>>
  /** In a form the lines have no heading: their first field names them. 删除 comes out when a line is swiped. */
  swiped?: true
}

// --- Actions: buttons at the foot of a page, on a card, among rows ---

export interface Action<Doc> extends Without<'value' | 'key' | 'component'> {
  label: From<Doc>
  when?: (doc: Doc) => unknown
  question?: From<Doc>
  /** By default 提示. */
  questionTitle?: string
  /** The word on the button that agrees to the question. By default 确定. */
  agree?: string
  /** The work itself. Answered values go into the form's fields; screens that show the document load it again. */
  run: (doc: Doc) => unknown
  /**
   * The notice after success. It also makes the button a save: fields are checked first, a lost reply is dealt with,
   * and the form closes.
   */
  done?: From<Doc>
  /** The notice while a save runs. By default 处理中... */
  waiting?: From<Doc>
  /** The fields that a save checks. By default all of them. */
  needs?: (keyof Doc & string)[]
  /** The notice when a required field is empty, in place of the field's own sentence. */
  missing?: string
  /** The button deletes or refuses something: it is red. */
  danger?: boolean
  /** The button behind a swiped card is green. */
  good?: boolean
  /** Never the main button, even at the last place. */
  quiet?: boolean
  /** The sheet with this button closes before the button does its work. */
  closesSheet?: boolean
  /** The list that shows after this action, in place of the page's `leave`. */
  leave?: From<Doc>
}

// --- List: many documents as cards ---

export interface Card<Doc> {
  heading?: Shown<Doc>['value']
  /** The colour of the heading. */
  headingTone?: (doc: Doc) => Tone
  /** A text beside the heading, such as a day. */
  aside?: Shown<Doc>['value']
  /** A state or an amount beside the heading. */
  tag?: (doc: Doc) => Tag | undefined
  /** What a button 复制 beside the heading copies, such as a number. */
  copied?: (doc: Doc) => string
  rows: Row<Doc>[]
  /** Further rows that the user can fold out, for cards that open nothing. Lines have them only to read. */
  more?: Row<Doc>[]
  /** Buttons on the card. */
  actions?: Action<Doc>[]
  /** They stand below a line, not beside the rows. */
  ruled?: boolean
}
export interface Tag {
  label: string
  /** Draws a red dot; the label is only read aloud. */
  dot?: true
  /** Makes the label a large figure with this unit behind it, without a coloured ground. */
  unit?: string
  tone?: Tone
  /** A colour of its own, in place of a `tone`. */
  colour?: string
  /** The colour of the word; `colour` then fills the whole tag. */
  ink?: string
  /** Shows a picture of what the label names. A sign beside the label tells that there is one. */
  showPicture?: () => unknown
}

export interface List<Doc> extends Card<Doc> {
  title?: string
  /** The search box above the cards: the query's key, and a placeholder. */
  search?: { key: string; placeholder?: string }
  /** Loads one page of cards. Lists of a `DocumentKind` have it already. */
  request?: (query: Filters) => Promise<{ rows: Doc[]; total?: number }>
  /** The filter that shows as a row of tabs. `counted` loads them with their figures: the cards don't wait for it. */
  tabs?: ChoiceField<Filters> & { options: Option[]; counted?: () => Promise<Option[]> }
  filters?: Field<Filters>[]
  /** Values that every request sends. A filter with the same key replaces it. */
  always?: Filters
  /** The filter values at first. Those in the screen's address replace them. */
  initial?: () => Filters
  /** How many records the server is asked for at a time. By default 12. */
  pageSize?: number
  /** The server answers all records at once: the phone filters them and divides them into pages. */
  unpaged?: boolean
  /** What a tap on a card does. */
  open?: (doc: Doc) => unknown
  /** The address of the form behind the "+", or what the "+" does. */
  add?: string | (() => unknown)
  /** The buttons that show when a card is swiped, such as 删除. */
  swiped?: Action<Doc>[]
  /** The value that is different for each card. By default its `id`. */
  rowKey?: (doc: Doc) => Id
  empty?: From<Filters>
  /** The text while the first records are loading. */
  loadingText?: string
  /** A note above the cards, while there are any. */
  note?: string
  /** The words below the last card. */
  end?: string
  /** They show below more cards than this. By default 8 for documents with an approval, else always. */
  endAfter?: number
}
/** Rows of figures that come page by page. */
export interface PagedColumns<Doc> {
  columns: Shown<Doc>[]
  request: (query: Filters) => Promise<{ rows: Doc[]; total?: number }>
  empty?: string
  /** The first column numbers the rows; this is the name of the numbers. */
  ranked?: string
}
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each list has filters of its own
export type Filters = Record<string, any>

// --- DocumentKind: what is filed and approved ---

/** The engine itself reads `id`, `status`, `statusDesc` and `auditUser` (who decides now) of each document. */
export interface DocumentKind<Doc> {
  name: string
  /** The head of the detail and of the approver's card. By default that of the list's cards. */
  heading?: Shown<Doc>['value']
  /** The type's key in flowTypes.ts. */
  flowType: FlowTypeKey
  screens: { list: string; form: string; detail: string }
  /** Methods and paths. {id} stands for the document's id. */
  requests: {
    list: `GET ${string}`
    detail: `GET ${string}`
    submit: Change
    /** Submits an edited document. By default like a new one. */
    update?: Change
    /** Stores a draft. By default like a submission. */
    draft?: Change
    remove: Change
    /** By default the flow is asked to withdraw it. */
    withdraw?: Change
  }
  /** Changes to the usual buttons. A draft must be complete too, unless `draft.needs` names fewer fields. */
  actions?: Partial<Record<'submit' | 'draft' | 'edit' | 'remove' | 'withdraw', Partial<Action<Doc>>>>
  /** What is different about the buttons of the detail. It has a 删除 only with a `remove` here. */
  detailActions?: Partial<Record<'edit' | 'remove' | 'withdraw', Partial<Action<Doc>>>>
  /** The form also saves drafts by itself, once the fields in `draft.needs` are filled in. */
  autosaves?: boolean
  /** The field with the code of the state. By default `status`. */
  statusKey?: KeyOf<Doc, Id>
  /** Codes that differ from 0 draft, 1 review, 2 approved, 3 rejected, 4 withdrawn. null: this code never comes. */
  states?: Record<number, State | null>
  /** The meaning of all codes above 3, for documents that are paid after their approval. */
  laterStates?: State
  /** Permissions that a user needs to edit or delete in the list. */
  permissions?: { edit: string; remove: string }
  /** Whether a document is the user's own, for lists that show everybody's. */
  isOwn?: (doc: Doc) => boolean
  /** Turns the server's reply into a document: a whole one or a row of the list. `write` turns it back. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- it makes the reply whole
  read?: (reply: any) => Doc | Promise<Doc>
  write?: (doc: Doc, sending: { draft: boolean }) => object | Promise<object>
  list: List<Doc> & {
    /** The buttons stand on the cards, not behind a swipe: the usual ones, or those that this function answers. */
    buttonsOnCards?: true | ((usual: UsualButtons<Doc>) => Action<Doc>[])
    /** The list has no filter for states. */
    withoutStates?: boolean
    /** The request doesn't ask for the newest first: the server may refuse to sort. */
    unsorted?: boolean
    /** The name of the state in the list's request, if not `statusKey`. */
    stateKey?: string
    /** A tap on a draft opens the detail, as for all other documents. By default it opens the form. */
    draftsInDetail?: boolean
  }
  form: Page<Doc>
  /** What the detail shows. By default the sections of the form. */
  detail?: Section<Doc>[]
  /** The name of a tab for the approval's progress. By default the progress shows below. */
  progressTab?: string
  /** Drafts show their progress too: some have come back from their approvers. */
  draftsHaveProgress?: boolean
  /** The detail shows only the names and times of the approval's steps, from the first to the last. */
  oldestStepFirst?: boolean
}
type UsualButtons<Doc> = Record<'edit' | 'remove' | 'withdraw', Action<Doc>>
export interface State {
  /** The usual state with this meaning: it gives the label, the tone and what the owner may do. */
  is?: UsualState
  /** The word for the state. A `statusDesc` from the server replaces it. */
  label?: string
  /** Another word for it in the list's filter. null: the filter doesn't offer this state. */
  filteredAs?: string | null
  tone?: Tone
  /** The owner can't change or withdraw the document in this state. */
  closed?: boolean
}
export type UsualState = 'draft' | 'review' | 'approved' | 'rejected' | 'withdrawn'

// --- ApprovalView: a document in its approver's hands ---

export interface ApprovalView<Doc> {
  title?: From<Doc>
  /** The card's heading. A title in the task replaces it. */
  heading?: Shown<Doc>['value']
  /**
   * Loads the document. The task's variables are added, as are `taskNode`, the node that decides now, and `isHandled`:
   * the user has no decision to make.
   */
  load?: (task: FlowRecord, id: string) => Promise<Doc>
  /** The fields that the task tells. The loaded document's own values only fill gaps in them. */
  fromTask?: From<Doc, (keyof Doc)[]>
  /** If the server has no such document, the task's variables are enough to decide on, after a question. */
  taskIsEnough?: boolean
  sections: Section<Doc>[]
  /**
   * The approver can correct the document itself. This last section has the button that saves it before the decision;
   * those who only read don't see it.
   */
  correction?: Section<Doc>
  /**
   * What happens with a decision at this node. With a `save` the approver can write in the document's fields, which then
   * stand out from the rows around them.
   */
  decision?: (doc: Doc, task: FlowRecord) => DecisionHooks
}

/** The text that the approver at one node writes into the document. Later approvers and the applicant can read it. */
export type Opinion<Doc> = (OneField<Doc> | SeveralFields<Doc>) & {
  /** The node's names in the server's flow. The text is filed under the first name. */
  nodes: string[]
  /** The card's title. By default the first node's name; an empty one doesn't show. */
  title?: string
  /** Several people write at this node, one after the other, as after 委托: each begins with the text before. */
  continues?: boolean
  /** The text that is filed for an approver who passes the document without a word. */
  defaultText?: string
  /** A sentence below the title. */
  subtitle?: string
  /** The word before 签字, if any. With a colon it stands in place of both: 经办人： */
  signedAs?: string
  /** The day stands beside the signature. */
  dated?: boolean
  /** Readers see the filed text as it is, not in fields. */
  readWhole?: true
  /** Takes a filed text apart into fields. A text that it can't read is shown whole. */
  read?: (remark: string) => Partial<Doc> | undefined
}
interface OneField<Doc> {
  /** By default one text field. An empty list: the approver only signs. */
  fields?: OpinionField<Doc>[]
  write?: SeveralFields<Doc>['write']
}
/** A field whose value is filed as it is. */
export type OpinionField<Doc> = Field<Doc & { opinion?: string }> & { key: 'opinion' }
interface SeveralFields<Doc> {
  fields: Field<Doc>[]
  /** Puts several fields together into the one text that is filed; see remarks.ts. An empty text isn't filed. */
  write: (doc: Doc, decision: 'pass' | 'reject' | 'entrust') => string
}
