import { ref, type Ref } from 'vue'
import { usePage, type AskOptions } from '@/core/page'
import { refusal, type Call, type ReplyEnvelope } from '@/core/request'

export interface LoadOptions<Row, Value> extends Omit<AskOptions, 'refused'> {
  /** What is made of the answer; the answer itself unless given. */
  begin?: (row: Row) => Value
  /** What an answer without data stands for; there is nothing to show then, unless given. */
  empty?: Row
  /** Why there is nothing to show, although the server has answered. */
  isGone?: (row: Row) => string | false | undefined
  refused?: (reply: ReplyEnvelope) => void
}

const nothing = '暂无相关数据'

/** What a screen loads once: the record of a form, of a card or of a detail. */
export function useLoaded<Row, Value = Row>(
  request: () => Call,
  options: LoadOptions<Row, Value> = {},
) {
  const { begin = row => row as unknown as Value, empty, isGone, refused, ...asking } = options
  const { ask } = usePage()
  const value = ref() as Ref<Value | undefined>
  /** Why there is nothing to show. */
  const problem = ref('')
  const lost = ref(false)
  const busy = ref(false)
  let newest = 0

  /** Answers the row, or nothing when there is none to show. */
  async function load(loading = asking.loading) {
    const ticket = ++newest
    busy.value = true
    let refusing: ReplyEnvelope | undefined
    const [method, path, body] = request()
    const reply = await ask<Row | null>(method, path, body, {
      ...asking,
      loading,
      refused: answer => {
        refusing = answer
      },
    })
    if (ticket !== newest) return
    busy.value = false
    lost.value = !reply && !refusing
    if (refusing) {
      problem.value = refusal(refusing) || nothing
      refused?.(refusing)
    }
    if (!reply) return

    const row = reply.data ?? empty
    problem.value = row ? isGone?.(row) || '' : nothing
    value.value = row && !problem.value ? begin(row) : undefined
    return problem.value ? undefined : row
  }

  return { value, problem, lost, busy, load }
}

export interface Loaded<Value> {
  value: Ref<Value | undefined>
  problem: Ref<string>
  lost: Ref<boolean>
  load: () => unknown
}
