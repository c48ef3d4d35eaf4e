// What the forms of the app have in common: their rows as data, and their checks.
import type { Component } from 'vue'

/** What takes the value of a row. */
export interface FormField {
  label: string
  kind?: 'text' | 'area' | 'date' | 'region' | 'province' | 'pick' | 'static' | 'switch' | 'choice'
  /** A date with its time: to the minute, or to the whole hour. */
  time?: 'minutes' | 'hours'
  /** Where the wheel of an empty date opens; at the present hour, unless given. */
  opensAt?: string
  /** What a choice offers; it writes the code. */
  choices?: { code: string | number; desc: string }[]
  /** What a switch writes when it is on, and when it is off; "1" and "0" unless given. */
  codes?: [on: string, off: string]
  /** The longest text that the server takes. The field takes any: a longer one is refused when it is sent. */
  max?: number
  placeholder?: string
  /** The keyboard to show. The decimal one is for numbers: they may have thousands commas. */
  inputmode?: 'text' | 'tel' | 'email' | 'decimal' | 'numeric' | 'url'
  /** What a tap on a pick row does. */
  pick?: () => void
  /** Tells what a pick row opens, in place of the arrow. */
  icon?: Component
}

export interface FormRow<Model> extends FormField {
  /** The value that the row edits. */
  field?: keyof Model & string
  /** Marks the row as required; the form's `missing` tells what still lacks. */
  star?: boolean
  /** Whether a required row is still to be filled in; a blank field is, unless given. */
  empty?: (model: Model) => boolean
  /** Why the server would not take the value, if so. */
  wrong?: (model: Model) => string | false | undefined
  /** What a pick or static row shows; the field's value unless given. */
  text?: (model: Model) => string | number | null | undefined
  /** A row that can't be changed shows its value in grey. */
  editable?: (model: Model) => boolean
  shown?: (model: Model) => boolean
  /** Runs once the row has another value: as it is chosen, or as a typed one is left. */
  changed?: (model: Model) => void
  /** A link beside the value. */
  link?: { text: string; run: () => void }
}

export interface FormSection<Model> {
  title?: string
  rows?: FormRow<Model>[]
  /** Something of the screen's own stands here: the form's slot of this name. */
  slot?: string
  shown?: (model: Model) => boolean
}

export const isTyped = ({ kind = 'text' }: FormField) => kind === 'text' || kind === 'area'

/** A field counts as empty when nothing but blanks stands in it. */
export const blank = (value: unknown) =>
  value === null || value === undefined || String(value).trim() === ''

/** Whoever types what an empty field reads has typed nothing. */
export const isEmpty = (value: unknown) => blank(value) || String(value).trim() === '必填'

/** The message of the first rule that is broken, in the order of the form. */
export const firstProblem = (rules: (readonly [broken: boolean, message: string])[]) =>
  rules.find(([broken]) => broken)?.[1]

/** What lies beyond the basic plane, and the marks that turn a sign into a picture. */
const emoji = /[\ud800-\udfff\ufe0f\u20e3]/
/** Free texts take no emoji. */
export const hasEmoji = (text: unknown) => emoji.test(String(text ?? ''))
export const noEmoji = '此处目前不支持Emoji表情，请重新输入'

/** What a text is called, and how long it may be. */
export type Limited = Pick<FormField, 'label' | 'max'>

export function tooLong({ label, max = Infinity }: Limited, text: unknown) {
  const { length } = String(text ?? '')
  if (length > max) return `${label}不能超过${max}个字符，现有${length}个`
}

/** What keeps a text from being sent by itself. */
export const textProblem = (field: Limited, text: string) =>
  firstProblem([
    [blank(text), `${field.label}不能为空！`],
    [hasEmoji(text), noEmoji],
  ]) ?? tooLong(field, text)

/** Up to six digits, and up to four decimals. */
export const isQuantity = (text: unknown) => /^\d{1,6}(\.\d{1,4})?$/.test(String(text))

/** What is sent of a form: the named fields. */
export const only = (fields: string[], form: object) =>
  Object.fromEntries(Object.entries(form).filter(([field]) => fields.includes(field)))
