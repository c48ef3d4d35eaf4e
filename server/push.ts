// Notices for the phones. A phone that is bound to its member's account listens to a stream of lines.
import { body, refuse, type Family } from './server.ts'

export interface Notice {
  title: string
  text: string
  /** The trial-mold application that it opens. */ tmaId?: number | string
}

export function createPush() {
  // Keyed by the stream, not by the account, so a member can listen on several phones at once.
  const phones = new Map<
    ReadableStreamDefaultController<Uint8Array>,
    { account: string; android: boolean }
  >()
  const encoder = new TextEncoder()
  return {
    phones,
    // Nothing is stored: a notice for an account without a listening phone is lost.
    sendNotice(account: string, { title, text, tmaId }: Notice) {
      // Only undefined means that there is nothing to open; an id of 0 would still be sent, as
      // text.
      const customBody = tmaId === undefined ? [] : [{ pushKey: 'tmaId', pushValue: String(tmaId) }]
      for (const [phone, bound] of phones) {
        if (bound.account !== account) continue
        const payload = bound.android
          ? { title, alert: text, customBody }
          : { aps: { alert: { title, body: text } }, customBody }
        // JSON escapes line breaks within a text, so the one at the end marks where a notice
        // stops.
        phone.enqueue(encoder.encode(`${JSON.stringify(payload)}\n`))
      }
    },
  }
}

export const pushApi: Family = (api, { phones }) => {
  api.put('/push/bind', async c => {
    const { account } = await body<{ account: string }>(c)
    if (account !== c.var.me.account) return refuse(c, '只能绑定本人的账号')
    const android = c.req.header('channel') === 'Android'
    let phone: ReadableStreamDefaultController<Uint8Array>
    return c.body(
      new ReadableStream<Uint8Array>({
        start(controller) {
          // The stream calls start while it is being built, so the phone is known before cancel
          // can ask for it.
          phones.set((phone = controller), { account, android })
        },
        cancel() {
          phones.delete(phone)
        },
      }),
      200,
      { 'Content-Type': 'application/x-ndjson' },
    )
  })
}
