// The phones that listen for notices. Each hears those for the account that it is bound to.

interface Notice {
  title: string
  text: string
  /** The trial-mold application that it opens. */
  tmaId?: number | string
}

interface Phone {
  account: string
  isAndroid: boolean
}

/** A notice as the system of the phone is used to have it. */
function asPayload({ title, text, tmaId }: Notice, { isAndroid }: Phone) {
  const customBody = tmaId === undefined ? [] : [{ pushKey: 'tmaId', pushValue: String(tmaId) }]
  if (isAndroid) return { title, alert: text, customBody }
  return { aps: { alert: { title, body: text } }, customBody }
}

export function createPhones() {
  const phones = new Map<ReadableStreamDefaultController<Uint8Array>, Phone>()
  const encoder = new TextEncoder()
  return {
    phones,
    /** The notices for a phone as a stream of lines, for as long as it listens. */
    listen(phone: Phone) {
      let lines: ReadableStreamDefaultController<Uint8Array>
      return new ReadableStream<Uint8Array>({
        start(controller) {
          lines = controller
          phones.set(lines, phone)
        },
        cancel() {
          phones.delete(lines)
        },
      })
    },
    sendNotice(account: string, notice: Notice) {
      for (const [lines, phone] of phones) {
        if (phone.account !== account) continue
        lines.enqueue(encoder.encode(`${JSON.stringify(asPayload(notice, phone))}\n`))
      }
    },
  }
}
