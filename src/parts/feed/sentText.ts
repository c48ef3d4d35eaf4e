import { ref } from 'vue'
import { usePage, whenIdle } from '@/core/page'
import { blank, hasEmoji, noEmoji } from '@/parts/form/forms'

/**
 * A text that is typed and sent, such as a quick note. It belongs to the window: its field may be gone by the time the
 * answer comes. `missing` is said when nothing but blanks stands in the field, and `post` answers whether the text is done
 * with.
 */
export function useSentText(missing: string, post: (text: string) => Promise<boolean>) {
  const { noticeMsg } = usePage()
  const text = ref('')

  const send = whenIdle(async () => {
    const sent = text.value
    if (blank(sent)) return noticeMsg.ShowPromptMsg(missing)
    if (hasEmoji(sent)) return noticeMsg.ShowPromptMsg(noEmoji)
    text.value = '' // what is typed from now on is the next text
    if (await post(sent)) {
      await new Promise(resolve => setTimeout(resolve, 300)) // a double tap's second tap has nothing to say about the empty field
    } else {
      text.value = sent + text.value
    }
  })

  return { text, send }
}

export type SentText = ReturnType<typeof useSentText>
