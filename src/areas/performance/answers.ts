/** One answer of a question about oneself. */
export interface Answer {
  label: string
  text: string
}

/** "A做到；B需改进" offers two answers; one without a letter or a number is its own label. */
export function parseItemOption(itemOption: unknown): Answer[] {
  if (typeof itemOption !== 'string') return []
  return itemOption
    .split(/[;；]/)
    .map(part => part.trim())
    .filter(Boolean)
    .map(part => {
      const [, label, text] = /^([A-Z]+|\d+)\s*(\S.*)$/s.exec(part) ?? []
      return label && text ? { label, text } : { label: part, text: part }
    })
}

/** What is kept of an answer. One in plain words is written once. */
export const written = ({ label, text }: Answer) => (label === text ? text : label + text)
export const shown = ({ label, text }: Answer) => (label === text ? text : `${label} ${text}`)

/** The answer that was saved; its words may have changed since, and plain ones were once written twice. */
export function findAnswer(answers: Answer[], saved = ''): Answer | undefined {
  const label = parseItemOption(saved)[0]?.label
  return answers.find(each => each.label + each.text === saved) ?? answers.find(each => each.label === label)
}
