// The rows for phone numbers and e-mail addresses: every form takes them alike.
import { blank, type FormRow } from './forms'

/** Whoever has none may leave it open, or say so. */
const isNone = (text: unknown) => blank(text) || String(text).trim() === '无'

/** Digits, and what people write between them, such as +49 6142 601-0 or （0574）87654321转801. */
export const isPhone = (text: unknown) =>
  isNone(text) || /^[\d\s+()（）/\\转\p{Dash_Punctuation}]+$/u.test(String(text))

/** Letters and digits, joined by dots, underscores and dashes; each label of the domain but the last has two characters or more. */
export function isEmail(text: unknown) {
  if (isNone(text)) return true
  const [local, domain = '', ...more] = String(text).trim().toLowerCase().split('@')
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

/** A pasted one often has blanks around it. */
export const withoutBlanks =
  <Model extends object>(field: keyof Model & string) =>
  (form: Model) => {
    Object.assign(form, { [field]: String(form[field]).trim() })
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
  changed: withoutBlanks(field),
})

export const emailRow = <Model extends object>(field: keyof Model & string): FormRow<Model> => ({
  label: '电子邮箱',
  field,
  max: 200,
  placeholder: '请输入邮箱',
  inputmode: 'email',
  wrong: form => !isEmail(form[field]) && '请输入正确的邮箱',
  changed: withoutBlanks(field),
})
