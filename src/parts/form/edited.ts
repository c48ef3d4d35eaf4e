// The record that a form changes. Others may change it, too, while the form is open.
import { nextTick } from 'vue'
import { usePage } from '@/core/page'
import { isOutOfReach, isOutOfSight, type Call } from '@/core/request'
import type { Obstacle } from '@/core/send'
import { useLoaded, type LoadOptions } from '@/parts/window/loaded'
import { follow, type Shape } from './follow'
import { copyOf, recognise } from './sentForm'

interface EditOptions<Row, Form> extends LoadOptions<Row, Form> {
  shape?: Shape
  /** What can't be changed any more, as the record is now. */
  settled?: (now: Form) => string[]
  /** What the user has to look at, though nobody has written where somebody else has. */
  doubt?: (own: Form, before: Form, now: Form) => string | false
}

export function useEdited<Row, Form extends object = Row & object>(
  request: () => Call,
  options: EditOptions<Row, Form> = {},
) {
  const { begin = row => row as unknown as Form, shape, settled } = options
  const { ask } = usePage()
  /** The form as it was before the user changed it. */
  let before: Form
  /** The form as it was last sent. */
  let sent: Form | undefined
  const loaded = useLoaded<Row, Form>(request, {
    ...options,
    begin(row) {
      before = begin(structuredClone(row))
      sent = undefined
      return begin(row)
    },
  })

  /** Reads the record once more: what the user hasn't changed follows it. Answers why the form can't be saved yet. */
  async function renew(): Promise<Obstacle> {
    let hasGone = false
    const reply = await ask<Row | null>(request(), {
      refused(refusal) {
        hasGone = isOutOfSight(refusal) || isOutOfReach(refusal)
      },
    })
    // What becomes of the form then is for the refusal of its change to say.
    if (hasGone) return
    if (!reply?.data) return false
    const reason = options.whyGone?.(reply.data)
    if (reason) return reason

    const now = begin(structuredClone(reply.data))
    if (sent) recognise(before, sent, now, shape)
    sent = undefined
    const doubt = options.doubt?.(loaded.record.value!, before, now)
    const clashes = follow(loaded.record.value!, before, begin(reply.data), {
      ...shape,
      settled: settled?.(now),
    })
    before = now
    await nextTick() // the fields know by then what can't be changed any more
    if (clashes.includes('settled')) return '审批已通过，不能再修改的内容已恢复，请核对后再保存'
    if (clashes.length) return '您修改的内容已被他人修改，请核对后再保存'
    if (doubt) return doubt
  }

  return {
    ...loaded,
    /** The user has been shown what these fields are by now: whatever they choose instead is meant. */
    seen(fields: Partial<Form>) {
      Object.assign(before, fields)
    },
    /** Checks the form before it is sent, and what the changes of others have made of it. */
    async check(problem: () => Obstacle | Promise<Obstacle>) {
      const obstacle = (await problem()) ?? (await renew()) ?? (await problem())
      if (obstacle === undefined) sent = copyOf(loaded.record.value!)
      return obstacle
    },
  }
}
