import { ref, watch } from 'vue'
import type { Written } from '@/core/host'
import { usePage } from '@/core/page'
import { textProblem, type Limited } from '@/parts/form/forms'

/** A double tap's second tap has nothing to say about the field that the first one has emptied. */
const doubleTap = 300 // milliseconds

/**
 * A text that is typed and sent, such as a quick note. It belongs to the window: its field may be gone by the time the
 * answer comes. `post` answers whether the text is done with; if not, it comes back to the field, and so does the window if it
 * has been left.
 */
export function useSentText(
  field: Limited,
  post: (text: string, written: Written) => Promise<boolean>,
) {
  const { comeForward, lastFor, noticeMsg } = usePage()
  const text = ref('')
  /** Whether an input method is putting letters together in the field. */
  const composing = ref(false)
  /** What has left the field, the oldest first: each text waits for the one before it. */
  const underWay: string[] = []
  let doneAt = 0

  /** Changes what has been typed; letters that are being composed would be taken for text, and are waited for. */
  async function change(edit: (typed: string) => string) {
    if (composing.value) {
      await new Promise(end => watch(composing, end, { once: true }))
      await new Promise(next => setTimeout(next)) // the tap that has ended them may send them
    }
    text.value = edit(text.value)
  }

  async function giveBack(sent: string) {
    await change(typed => sent + typed)
    comeForward()
  }

  /** A text that has come back stays the same one, also when it is corrected. */
  const written: Written = {}
  async function postAll() {
    while (underWay.length) {
      if (!(await post(underWay[0], written))) return giveBack(underWay.splice(0).join(' '))
      underWay.shift()
    }
    doneAt = Date.now()
  }

  function send() {
    const sent = text.value
    const hasJustSent = underWay.length > 0 || Date.now() - doneAt < doubleTap
    if (!sent && hasJustSent) return
    const problem = textProblem(field, sent)
    if (problem) return noticeMsg.ShowPromptMsg(problem)
    text.value = '' // what is typed from now on is the next text
    underWay.push(sent)
    if (underWay.length === 1) void lastFor(postAll())
  }

  return { text, composing, change, send }
}

export type SentText = ReturnType<typeof useSentText>
