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
  PictureSize,
  Without,
} from '@/components/fields/fields'
import type { DecisionHooks } from '@/composables/useDecision'
import type { FlowTypeKey } from './flowTypes'

export type * from '@/components/fields/fields'
export type { DecisionHooks }

// A definition describes screens: a Page shows one document in sections of rows, a List many as cards, and a
// DocumentKind is a list, a form and a detail with an approval behind them. `Doc` is what a document holds.

// --- Page: a document to read or to fill in, on a screen or in a sheet ---

export interface Page<Doc> {
  title?: From<Doc>
  /** What a sheet is about: it stands below the title, and what is written is kept under it. */
  about?: string
  /** The head of the document: what it is, and at the side how it stands. */
  heading?: Shown<Doc>['value']
  tag?: (doc: Doc) => Tag | undefined
  load?: (id: string) => Promise<Doc>
  /** What a new one starts with. */
  initial?: () => Partial<Doc> | Promise<Partial<Doc>>
  /** What is filled in for the user where a stored one has nothing yet. */
  presets?: (doc: Doc) => Partial<Doc>
  sections: Section<Doc>[]
  /** At the foot; the last one leads. */
  actions?: Action<Doc>[]
  /** The list that a save ends on; empty where it goes back to whatever opened the page. */
  leave?: From<Doc>
  /** Told when several required fields are empty, in place of the first one's own sentence. */
  missing?: string
  /** The user's own, the newest first: a save without a reply is looked for there, so that nothing is filed twice. */
  stored?: (doc: Doc) => Promise<Partial<Doc>[]>
  /** That list may not show the user every record of theirs: one that it lacks may have arrived all the same. */
  storedInPart?: boolean
  /** Whether one of those, or the record itself, is what was sent; its fields tell unless this does. */
  isSent?: (found: Doc, sent: Doc) => boolean
  /** Nothing more can be saved: it waits for an approval, or a sentence says why. */
  closed?: (doc: Doc) => unknown
  /** Saves by itself, every half a minute, once these fields are filled in; answers the id. */
  autosave?: { needs: (keyof Doc & string)[]; run: (doc: Doc) => Promise<{ id?: Id } | undefined> }
}
export interface Section<Doc> {
  /** Begins a tab; the sections after it belong there too. */
  tab?: string
  title?: string
  when?: (doc: Doc) => unknown
  rows?: Row<Doc>[]
  /** What its rows and those of its lines show without a value, unless they say otherwise. */
  none?: string
  /** Fixed lines to read. */
  notes?: string[]
  /** What approvers write here, each at their own node; a form leaves it out. */
  opinions?: Opinion<Doc>[]
  /** Cards before the one whose turn it is show even when nothing was written there. */
  allBefore?: boolean
}

/** Shows a value, takes one in, holds lines of its own or is a button. What is odd brings a component. */
export type Row<Doc> = Shown<Doc> | Field<Doc> | Lines<Doc> | Action<Doc> | Custom<Doc>

export interface Shown<Doc> extends Without<'key' | 'run' | 'component'> {
  /** A key of the document, or what is worked out of it. */
  value: (keyof Doc & string) | ((doc: Doc) => unknown)
  label?: From<Doc>
  kind?: ShownKind
  /** How much of a folded text shows; one unless told. */
  lines?: number
  unit?: string
  /** Of pictures. */
  size?: PictureSize
  /** Stands in for a missing value; without it the row is left out. */
  none?: string
  when?: (doc: Doc) => unknown
  only?: Reader
  tone?: (doc: Doc) => Tone | undefined
  /** Of a tag whose colour means something by itself, in place of a tone. */
  colour?: (doc: Doc) => string | undefined
  /** What a tap does: call, copy, open what is named. */
  open?: (doc: Doc) => unknown
}
/** How a value is drawn. */
export type ShownKind =
  /** As it is; so is every value unless told. */
  | 'text'
  /** On lines of its own, below its label. */
  | 'block'
  /** A long text of which the first lines show until it is tapped. */
  | 'folded'
  /** Somebody whom a tap calls. */
  | 'phone'
  /** Formatted text. */
  | 'html'
  /** A word on its tint; the value may be a whole `Tag`. */
  | 'tag'
  /** 1,234.50 */
  | 'money'
  /** 壹仟贰佰叁拾肆元伍角 */
  | 'capitals'
  /** A day, of whatever moment is stored. */
  | 'date'
  /** A day with its time, to the minute. */
  | 'time'
  /** Attachments: their keys, or the files themselves. */
  | 'files'
  /** The same, drawn. */
  | 'pictures'
  /** Links to other approval documents. */
  | 'approvals'
export type Tone = 'plain' | 'info' | 'good' | 'wait' | 'bad'
export type Reader = 'applicant' | 'approver'

export interface Custom<Doc> extends Without<'value' | 'key' | 'run'> {
  /** It is given `doc` and `reader`, and may emit `change` with new fields. */
  component: Component
  when?: (doc: Doc) => unknown
  checks?: (doc: Doc) => Check[]
}

// --- Lines: a list within the document, each a card. In a form they come and go; blank ones don't count. ---

export type Lines<Doc> = {
  [Key in KeyOf<Doc, object[]>]: LinesOf<Doc, Key, EntryOf<Doc[Key]>>
}[KeyOf<Doc, object[]>]
type EntryOf<List> = NonNullable<List> extends (infer Entry)[] ? Entry : never

interface LinesOf<Doc, Key, Line>
  extends
    Pick<Input<Doc, object[]>, 'label' | 'hint' | 'none' | 'when' | 'required' | 'checks'>,
    Without<'value' | 'run' | 'component'>,
    Omit<Card<Line>, 'more'> {
  kind: 'lines'
  key: Key
  /** One in which something was filled in for the user may be blank all the same; an empty one always is. */
  isBlank?: (line: Line) => unknown
  /** What the first one can't do without, and others can. */
  first?: (keyof Line & string)[]
  /** Neither added nor removed. */
  fixed?: boolean
  addText?: string
  /**
   * New lines are chosen elsewhere, in place of blank ones; `change` puts what was chosen into the document. After a
   * reload there, the document is found under the name by which the phone keeps it.
   */
  choose?: (doc: Doc, change: (fields: Partial<Doc>) => void, kept?: string) => unknown
  /** What a search box asks for once there are many lines; it finds them by their headings. */
  search?: string
  remove?: Partial<Action<Line>>
}

// --- Actions: buttons at the foot of a page, on a card, among rows ---

export interface Action<Doc> extends Without<'value' | 'key' | 'component'> {
  label: From<Doc>
  when?: (doc: Doc) => unknown
  question?: From<Doc>
  /** What it answers fills the form's fields. Whatever shows the document loads it again afterwards. */
  run: (doc: Doc) => unknown
  /** Told at the end. It makes the action a save: fields are checked first, and a form is left. */
  done?: From<Doc>
  /** The fields that a save checks; all of them unless told. */
  needs?: (keyof Doc & string)[]
  /** Told when a required field is empty, in place of its own sentence. */
  missing?: string
  /** It destroys or refuses. */
  danger?: boolean
  /** One of several of equal weight: it doesn't lead, wherever it stands. */
  quiet?: boolean
  /** In a sheet, which makes room for what it opens. */
  closes?: boolean
  /** The list on which the screen ends afterwards, where that isn't the page's own. */
  leave?: From<Doc>
}

// --- List: many documents as cards ---

export interface Card<Doc> {
  heading?: Shown<Doc>['value']
  /** A state or an amount beside the heading. */
  tag?: (doc: Doc) => Tag | undefined
  rows: Row<Doc>[]
  /** Further rows that fold out on the card, where it opens nothing that would tell them. */
  more?: Row<Doc>[]
  /** Buttons on the card. */
  actions?: Action<Doc>[]
}
export interface Tag {
  label: string
  /** The label is a sum that leads: it stands large before its unit, on no tint. */
  unit?: string
  tone?: Tone
  /** Where the colour means something by itself, in place of a tone. */
  colour?: string
  /** Written upon the colour, which fills the whole mark then. */
  ink?: string
}

export interface List<Doc> extends Card<Doc> {
  title?: string
  /** What is searched for above the cards. */
  search?: { key: string; placeholder?: string }
  /** Asks for one page of cards, where there is no kind of document that names its request. */
  request?: (query: Filters) => Promise<{ rows: Doc[]; total?: number }>
  /** The filter that stands above the list. */
  tabs?: ChoiceField<Filters>
  filters?: Field<Filters>[]
  /** What every request asks for, unless a filter says otherwise. */
  always?: Filters
  /** What is filtered at first, beside what the address says. */
  initial?: () => Filters
  /** The server doesn't filter or make pages: the device holds every card. */
  whole?: boolean
  /** What a tap on a card does. */
  open?: (doc: Doc) => unknown
  /** The form behind the "+". */
  add?: string | (() => unknown)
  /** What a card offers when it is swiped: its housekeeping. */
  swiped?: Action<Doc>[]
  /** What tells one card from another; its `id` by default. */
  rowKey?: (doc: Doc) => Id
  empty?: From<Filters>
}
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each list has filters of its own
export type Filters = Record<string, any>

// --- DocumentKind: what is filed and approved ---

export interface DocumentKind<Doc> {
  name: string
  /** Named in flowTypes.ts. */
  flowType: FlowTypeKey
  screens: { list: string; form: string; detail: string }
  /** Method and path, in which {id} stands for the document's. */
  requests: {
    list: `GET ${string}`
    detail: `GET ${string}`
    submit: Change
    /** An edited one; as a new one unless told. */
    update?: Change
    /** As one that is submitted, unless told. */
    draft?: Change
    remove: Change
    /** Through the flow unless told. */
    withdraw?: Change
  }
  /** What differs from the usual words and checks; a draft must be complete too, unless its `needs` say less. */
  actions?: Partial<Record<'submit' | 'draft' | 'remove' | 'withdraw', Partial<Action<Doc>>>>
  /** Drafts are also saved by themselves, once what a draft needs is there. */
  autosaves?: boolean
  statusKey?: KeyOf<Doc, Id>
  /** What differs from 0 draft, 1 review, 2 approved, 3 rejected, 4 withdrawn; null for a code it never has. */
  states?: Record<number, State | null>
  /** Codes that its list asks for before it offers to edit or to delete. */
  permissions?: { edit: string; remove: string }
  /** Its detail offers to delete it too. */
  detailRemoves?: boolean
  /** Where the list shows everybody's documents. */
  isOwn?: (doc: Doc) => boolean
  /** What only the rows of the list tell, such as whose a document is: the detail's address takes it along. */
  fromRow?: (keyof Doc & string)[]
  /** From the server's reply, be it one document or a row of the list, and back. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- it makes the reply whole
  read?: (reply: any) => Doc | Promise<Doc>
  write?: (doc: Doc, sending: { draft: boolean }) => object | Promise<object>
  list: List<Doc> & {
    /** The server can't be asked for documents of one state. */
    withoutStates?: boolean
    /** Nor to begin with the newest one. */
    unsorted?: boolean
    /** What the server calls the state that it is asked for, if not `statusKey`. */
    stateKey?: string
  }
  form: Page<Doc>
  /** The form to read, unless told. */
  detail?: Section<Doc>[]
  /** The tab that shows the approval's progress; it stands below unless told. */
  progressTab?: string
  /** How approvers read it, where that isn't the detail. */
  approval?: ApprovalView<Doc>
}
export interface State {
  /** Brings a label, a tone and what the owner may do. */
  is?: Standing
  /** The server's own `statusDesc` goes before it. */
  label?: string
  /** The list's filter has a word of its own for it. */
  filteredAs?: string
  tone?: Tone
  /** It stays as it is: its owner can't change it, whatever the state means. */
  closed?: boolean
}
export type Standing = 'draft' | 'review' | 'approved' | 'rejected' | 'withdrawn'

// --- ApprovalView: a document in its approver's hands ---

export interface ApprovalView<Doc> {
  title?: From<Doc>
  /** What tells it from others of its type, where its task doesn't say so. */
  heading?: Shown<Doc>['value']
  /** What it answers is joined by what the task carries, and by `taskNode`, the node at which it waits. */
  load?: (task: FlowRecord, id: string) => Promise<Doc>
  /** Where the server has no document, what the task carries is enough to decide on, after a question. */
  carried?: boolean
  sections: Section<Doc>[]
  /** What belongs to a decision at this node. Its `save` opens the fields, as a save among the rows does. */
  decision?: (doc: Doc, task: FlowRecord) => DecisionHooks
}

/** What the approver at one node writes into the document. Once filed, it is there to read. */
export type Opinion<Doc> = (Said<Doc> | Written<Doc>) & {
  /** The node's names, as the server's flow has them; it is filed under the first. */
  nodes: string[]
  /** Above the card, where that isn't the first node. */
  title?: string
  /** Whoever comes next at this node goes on with what was filed there, as after an entrustment. */
  goesOn?: boolean
  /** What a pass says for those who wrote nothing. */
  unsaid?: string
  /** Who signs the card, where the node doesn't tell. */
  signedAs?: string
  /** From the stored remark; one that it can't read is shown as it is. */
  read?: (remark: string) => Partial<Doc> | undefined
}
interface Said<Doc> {
  /** A text unless told; without any, the approver only signs. */
  fields?: OpinionField<Doc>[]
  write?: Written<Doc>['write']
}
/** The one that is stored as it is. */
export type OpinionField<Doc> = Field<Doc> & { key: 'opinion' }
interface Written<Doc> {
  fields: Field<Doc>[]
  /** Any other fields are stored as one text, which remarks.ts puts together; an empty one isn't filed. */
  write: (doc: Doc, decision: 'pass' | 'reject' | 'entrust') => string
}
