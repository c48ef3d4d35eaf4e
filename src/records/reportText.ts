/**
 * The texts of reports are kept with marks for their line breaks and blanks; each kind of reports has its own mark. All
 * else in them is shown as it stands.
 */
const textsWith = (lineBreak: string) => ({
  /** As it was typed, to be kept. */
  textareaTo: (typed: string) => typed.replaceAll('\n', lineBreak).replaceAll(' ', '&nbsp;'),
  /** As it was kept, to be shown; records may lack a text. */
  toTextarea: (kept: string | null | undefined) =>
    (kept ?? '').replaceAll(lineBreak, '\n').replaceAll('&nbsp;', ' '),
})

export const visitText = textsWith('<br/>')
export const workText = textsWith('<br>')
