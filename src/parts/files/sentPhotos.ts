// Photos that are sent as soon as they have been taken. They may exist nowhere else: whatever fails can be tried again.
import { useHost, type Written } from '@/core/host'
import { noNetwork, usePage } from '@/core/page'
import { refusal } from '@/core/request'
import type { Change } from '@/core/send'
import type { UploadedFile } from '@/records/attach'
import { prepare, store, type UploadRules } from './uploads'

interface PhotoUse {
  rules?: UploadRules
  /** What the photo is stored for. */
  change: (stored: UploadedFile) => Change
  /** Whether the change has arrived after all: only its answer may have been lost. */
  hasArrived?: (stored: UploadedFile) => Promise<boolean>
}

export function useSentPhotos({ rules = {}, change, hasArrived }: PhotoUse) {
  const { comeForward, lastFor, noticeMsg, send, ShowConfirmationMsg } = usePage()
  const { window } = useHost()

  let question = Promise.resolve<boolean | undefined>(undefined)
  /** Two photos may be lost at once: one question after the other. */
  async function askAgain(problem: string) {
    question = question.then(() => {
      comeForward()
      return ShowConfirmationMsg(problem, '是否重新上传？')
    })
    window.asking++
    const again = await question
    window.asking--
    return again
  }

  /** Goes on until it works or the user gives up. An attempt answers a text when it fails. */
  async function insist<Result>(attempt: () => Promise<Result | string>) {
    const result = await attempt()
    if (typeof result !== 'string') return result
    const again = await askAgain(result)
    if (again) return insist(attempt)
    if (again === undefined) noticeMsg.ShowPromptMsg(result)
  }

  async function sendChange(stored: UploadedFile, creates: Written) {
    let problem = noNetwork
    const reply = await send({
      ...change(stored),
      creates,
      inTurn: true,
      failed: '',
      refused(answer) {
        problem = refusal(answer) || noNetwork
      },
    })
    return reply ?? problem
  }

  async function carryOut(photo: File) {
    const file = await prepare(photo, rules)
    if (typeof file === 'string') {
      noticeMsg.ShowPromptMsg(file)
      return false
    }
    const stored = await insist(() => store(file, rules))
    if (!stored) return false
    const written = {}
    let isRetry = false
    const sent = await insist(async () => {
      if (isRetry && (await hasArrived?.(stored))) return true
      isRetry = true
      return sendChange(stored, written)
    })
    return Boolean(sent)
  }

  return {
    /** For what must not overtake a photo. */
    send,
    /** Answers whether the photo has been sent. */
    sendPhoto: (photo: File) => lastFor(carryOut(photo)),
  }
}
