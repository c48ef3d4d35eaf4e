// What the forms of the app have in common: their rows as data, and their checks.
import { ref, type Ref } from 'vue'
import type { CodeDetailEntry, DictEntry } from '@/records/codes'
import type { DeptNode } from '@/records/member'
import { handOver } from './handOff'
import { once, usePage } from './page'
import { refusal } from './request'

/** What takes the value of a row. */
export interface FormField {
  label: string
  kind?: 'text' | 'area' | 'date' | 'region' | 'province' | 'pick' | 'static' | 'switch' | 'choice'
  choices?: string[]
  max?: number
  placeholder?: string
  /** The keyboard to show. */
  inputmode?: 'text' | 'tel' | 'email' | 'decimal' | 'numeric' | 'url'
  /** What a tap on a pick row does. */
  pick?: () => void
}

export interface FormRow<Model> extends FormField {
  /** The value that the row edits; a switch writes "1" or "0", a choice the place of the chosen text. */
  field?: keyof Model & string
  /** Marks the row as required. */
  star?: boolean
  /** What a pick or static row shows; the field's value unless given. */
  text?: (model: Model) => string | number | null | undefined
  /** A row that can't be changed shows its value in grey. */
  open?: (model: Model) => boolean
  shown?: (model: Model) => boolean
  /** A link beside the value. */
  link?: { text: string; run: () => void }
}

export interface FormSection<Model> {
  title?: string
  rows: FormRow<Model>[]
  shown?: (model: Model) => boolean
}

export const isTyped = ({ kind = 'text' }: FormField) => kind === 'text' || kind === 'area'

/** A field counts as empty when nothing but blanks stands in it. */
export const blank = (value: unknown) =>
  value === null || value === undefined || String(value).trim() === ''

/** The message of the first rule that is broken, in the order of the form. */
export const firstProblem = (rules: (readonly [broken: boolean, message: string])[]) =>
  rules.find(([broken]) => broken)?.[1]

const allowed =
  /^[\u0020-\u007e\u0080-\u009f\u00a0-\u00be\u2000-\u201f\u2022\u2026\u20ac\u2e80-\ua4cf\uf900-\ufaff\ufe30-\ufe4f\uff00-\uffef\r\n]*$/
/** Free texts take no emoji. */
export const hasEmoji = (text: unknown) => !allowed.test(String(text ?? ''))
export const noEmoji = '此处目前不支持Emoji表情，请重新输入'

/** Lower-case letters and digits, joined by dots, underscores and dashes; each label of the domain but the last has two characters or more. */
export function isEmail(text: string) {
  const [local, domain = '', ...more] = text.split('@')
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

/** Digits, dashes and backslashes; a number that isn't given is none to complain of. */
export const isPhone = (text?: string) => blank(text) || /^[\d\\-]+$/.test(text!)

/** Up to six digits, and up to four decimals. */
export const isQuantity = (text: unknown) => /^\d{1,6}(\.\d{1,4})?$/.test(String(text))

/** The pickers of the forms. Leaving one without a choice changes nothing. */
export function useFormPickers() {
  const { offer, openWin, windowName } = usePage()
  return {
    /** An entry of a dictionary, or of the list that is given. */
    openChoose(
      Title: string,
      Code: string,
      setChooseVal: (entry: DictEntry) => void,
      obj?: DictEntry[],
    ) {
      offer({ setChooseVal })
      handOver('CommonChooseObj', {
        Title,
        Code,
        obj,
        PageName: windowName,
        FunName: 'setChooseVal',
      })
      openWin('CommonChoose', 'CommonChoose')
    },
    /** An entry of a code table. */
    openCodeChoose(
      Title: string,
      Code: string,
      setCodeChooseVal: (entry: CodeDetailEntry) => void,
      nsCode?: string,
    ) {
      offer({ setCodeChooseVal })
      handOver('CodeChooseObj', {
        Title,
        Code,
        nsCode,
        PageName: windowName,
        FunName: 'setCodeChooseVal',
      })
      openWin('CodeChoose', 'CommonPage/CodeChoose')
    },
    /** A department; confirming without a choice keeps the present one. */
    openDept(
      { deptId, deptName }: { deptId: number | string; deptName: string },
      setDept: (dept: DeptNode) => void,
    ) {
      offer({ setDept })
      handOver('ChooseDeptObj', { pageName: windowName, FunName: 'setDept', deptId, deptName })
      openWin('ChooseSubDept', 'ChooseSubDept')
    },
  }
}

/** What is sent of a form: the named fields. */
export const only = (fields: string[], form: object) =>
  Object.fromEntries(Object.entries(form).filter(([field]) => fields.includes(field)))

/** Asks for the record that a form begins with. While it isn't there, `problem` tells why, or `lost` offers another try. */
export function useLoaded<Row, Form>(servicePath: string, begin: (row: Row) => Form) {
  const { ask } = usePage()
  const form = ref() as Ref<Form | undefined>
  const problem = ref('')
  const lost = ref(false)
  async function load() {
    const reply = await ask<Row>('GET', servicePath, '', {
      refused: answer => {
        problem.value = refusal(answer)
      },
    })
    if (reply) form.value = begin(reply.data)
    lost.value = !reply && !problem.value
  }
  void load()
  return { form, problem, lost, load }
}

interface Save {
  /** What is wrong with the form, if anything. */
  problem?: string
  request: [method: 'POST' | 'PUT', path: string, body: object]
  loading: string
  /** The window whose list shows the record. */
  list: string
}

/** The key that ends a form: it checks and sends what was typed, has the list below show it, and closes the form. */
export function useSave(save: () => Save) {
  const { ask, closeWin, noticeMsg, successMsg, ueppScript } = usePage()
  return once(async () => {
    const { problem, request, loading, list } = save()
    if (problem) return noticeMsg.ShowPromptMsg(problem)
    const reply = await ask(...request, { loading })
    if (!reply) return
    successMsg.ShowPromptMsg(reply.message)
    ueppScript(list, 'content', 'reloadData()')
    await closeWin(300)
  })
}
