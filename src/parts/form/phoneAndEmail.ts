// The rows for phone numbers and e-mail addresses: every form takes them alike.
import { narrow } from '@/core/format'
import type { FormRow } from './forms'

/** Neither blanks around it nor wide letters belong to a number or an address. */
const tidy = (text: unknown) => narrow(String(text ?? '')).trim()
/** Whoever has none may leave it open, or say so. */
const isNone = (text: unknown) => ['', '无'].includes(tidy(text))

/** Digits, and what people write between them, such as +49 6142 601-0 or （0574）87654321，87654322转801. */
export const isPhone = (text: unknown) =>
  isNone(text) || /^([\d\s+()/\\,;、.\p{Dash_Punctuation}]|转|分机|ext)+$/iu.test(tidy(text))

/** Letters and digits, joined by dots, underscores and dashes; each label of the domain but the last has two characters or more. */
export function isEmail(text: unknown) {
  if (isNone(text)) return true
  const [local, domain = '', ...more] = tidy(text).toLowerCase().split('@')
  const labels = domain.split('.')
  return (
    /^[a-z0-9]+([._-]+[a-z0-9]+)*$/.test(local) &&
    !more.length &&
    labels.length > 1 &&
    labels.length < 65 &&
    /^[a-z0-9]+$/.test(labels.pop()!) &&
    labels.every(label => /^[a-z0-9][a-z0-9-]*[a-z0-9]$/.test(label))
  )
}

/** Keeps what is typed or pasted as it can be dialled, or written to. */
export const tidied =
  <Model extends object>(field: keyof Model & string) =>
  (form: Model) => {
    Object.assign(form, { [field]: tidy(form[field]) })
  }

export const phoneRow = <Model extends object>(
  label: string,
  field: keyof Model & string,
  problem = '请填写正确的座机号',
): FormRow<Model> => ({
  label,
  field,
  max: 50,
  wrong: form => !isPhone(form[field]) && problem,
  changed: tidied(field),
})

export const emailRow = <Model extends object>(field: keyof Model & string): FormRow<Model> => ({
  label: '电子邮箱',
  field,
  max: 200,
  placeholder: '请输入邮箱',
  inputmode: 'email',
  wrong: form => !isEmail(form[field]) && '请输入正确的邮箱',
  changed: tidied(field),
})
