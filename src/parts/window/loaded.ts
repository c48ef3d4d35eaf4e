import { ref, type Ref } from 'vue'
import { newestOnly } from '@/core/newest'
import { usePage } from '@/core/page'
import { refusal, type Call, type ReplyEnvelope } from '@/core/request'

export interface LoadOptions<Row, Value> {
  loading?: string
  /** What a lost connection says, in place of the record or over the one that stands. */
  failed?: string
  /** What is made of the answer; the answer itself unless given. */
  begin?: (row: Row) => Value
  /** What an answer without data stands for; there is nothing to show then, unless given. */
  empty?: Row
  /** Why there is nothing to show, although the server has answered. */
  whyGone?: (row: Row) => string | false | undefined
  /** Does more about that than to show it. */
  gone?: (reason: string) => void
  refused?: (reply: ReplyEnvelope) => void
}

const nothing = '暂无相关数据'

/** What a screen loads once: the record of a form, of a card or of a detail. */
export function useLoaded<Row, Value = Row>(
  request: () => Call,
  options: LoadOptions<Row, Value> = {},
) {
  const { begin = row => row as unknown as Value, empty, whyGone, gone, refused, failed } = options
  const { ask } = usePage()
  const record = ref() as Ref<Value | undefined>
  /** Why there is nothing to show. */
  const problem = ref('')
  const lost = ref(false)
  const busy = ref(false)
  const newQuestion = newestOnly()

  /** Answers the row, or nothing when there is none to show. */
  async function load(loading = options.loading) {
    const isNewest = newQuestion()
    busy.value = true
    let refusing: ReplyEnvelope | undefined
    const reply = await ask<Row | null>(request(), {
      loading,
      // While nothing stands there yet, the offer of another try says it.
      failed: record.value === undefined ? '' : failed,
      refused: answer => {
        refusing = answer
      },
    })
    if (!isNewest()) return
    busy.value = false
    lost.value = !reply && !refusing
    if (refusing) {
      problem.value = refusal(refusing) || nothing
      refused?.(refusing)
    }
    if (!reply) return

    const row = reply.data ?? empty
    const reason = row && whyGone?.(row)
    problem.value = row ? reason || '' : nothing
    record.value = row && !problem.value ? begin(row) : undefined
    if (reason) gone?.(reason)
    return problem.value ? undefined : row
  }

  return { record, problem, lost, busy, failed, load }
}

export interface Loaded<Value> {
  record: Ref<Value | undefined>
  problem: Ref<string>
  lost: Ref<boolean>
  failed?: string
  load: () => unknown
}
