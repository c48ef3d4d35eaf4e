// The office workflow, where orders, leave, trips, customers and suppliers are approved: a page of its own beside the app.
import { Hono } from 'hono'
import { basicAuth } from 'hono/basic-auth'
import { bodyLimit } from 'hono/body-limit'
import { csrf } from 'hono/csrf'
import { html } from 'hono/html'
import { HTTPException } from 'hono/http-exception'
import { leaveTypes } from '../src/records/absence.ts'
import { partners } from '../src/records/partner.ts'
import { absencesToApprove, decideAbsence } from './business/absences.ts'
import { refuseUnseen } from './business/decisions.ts'
import { decide, ordersToApprove } from './business/orderApprovals.ts'
import { orderRecord } from './business/orders.ts'
import { decidePartner, partnersToApprove } from './business/partnerApprovals.ts'
import { namesOf } from './business/reports.ts'
import { read, refuse, type Env, type Sent } from './http.ts'
import type { Absence, PartnerKind, Staff } from './kept.ts'
import { settings } from './settings.ts'
import { timeText } from './time.ts'
import type { World } from './world.ts'

/** Something that waits for a decision, as the page shows it. */
interface Request {
  /**
   * Goes out in a hidden field and comes back with the decision. It is matched together with the
   * word of the desk, never alone.
   */
  id: number
  title: string
  about: string
  /**
   * Where this is empty, as for customers and suppliers, the page leaves the whole paragraph out.
   */
  reason: string
  /** When it was changed last. */
  changed: number
}

/** A kind of requests that are decided about here. */
interface Desk {
  /** What waits for a member. */
  waiting: (world: World, me: Staff) => Request[]
  /**
   * Takes the decision or throws. Only an HTTPException becomes a message above the forms; any
   * other error is thrown on.
   */
  decide: (world: World, me: Staff, id: unknown, approves: boolean, opinion: string) => void
}

/** Who is away, from when to when, and who comes along. */
function absenceText(world: World, { creator, beginDate, endDate, cc }: Absence) {
  // Cuts the seconds off: "2025-03-04 09:30:00" becomes "2025-03-04 09:30".
  const [begin, end] = [beginDate, endDate].map(time => timeText(time).slice(0, 16))
  // An empty cc makes this the empty text, so the sentence simply ends after the dates.
  const companions = cc && `，同行人：${namesOf(world, cc)}`
  return `${namesOf(world, String(creator))}，${begin} 至 ${end}${companions}`
}

const partnerDesk = (kind: PartnerKind): Desk => ({
  waiting: (world, me) =>
    partnersToApprove(world, me, kind).map(
      ({ id, fullName, ownerName, locations, updateTime }) => ({
        id,
        changed: updateTime,
        title: `${partners[kind].word} ${fullName}`,
        about: [ownerName, locations].filter(Boolean).join('，'),
        reason: '',
      }),
    ),
  // The rest parameter holds id, approval and opinion in the order of Desk.decide; the kind slips
  // in before them.
  decide: (world, me, ...decision) => decidePartner(world, me, kind, ...decision),
})

/** By the word that the forms of the page send. */
const desks = new Map<string, Desk>([
  [
    'order',
    {
      waiting: (world, me) =>
        ordersToApprove(world, me).map(({ order, what, type, reason }) => {
          const { fullName, countPrice, currencyValue } = orderRecord(world, order)
          return {
            id: order.id,
            changed: order.updateTime,
            title: `${what} ${order.no}`,
            about: `${type}，${order.ownerName}，${fullName}，${countPrice} ${currencyValue}`,
            reason,
          }
        }),
      decide,
    },
  ],
  [
    'leave',
    {
      waiting: (world, me) =>
        absencesToApprove(me, world.absences.Leave).map(leave => ({
          id: leave.id,
          changed: leave.createTime,
          title: `请假申请：${leaveTypes[leave.typeCode]}`,
          about: absenceText(world, leave),
          reason: leave.leaveReason,
        })),
      // The kind has to name the same list that waiting reads, or the id would be looked for among
      // the wrong absences.
      decide: (world, me, ...decision) => decideAbsence(world, me, 'Leave', ...decision),
    },
  ],
  [
    'trip',
    {
      waiting: (world, me) =>
        absencesToApprove(me, world.absences.Evection).map(trip => ({
          id: trip.id,
          changed: trip.createTime,
          title: `出差申请：${trip.tripPlace}`,
          about: `${absenceText(world, trip)}，费用预算 ${trip.tripCost} 元`,
          reason: trip.tripReason,
        })),
      decide: (world, me, ...decision) => decideAbsence(world, me, 'Evection', ...decision),
    },
  ],
  ['customer', partnerDesk('Customer')],
  ['supplier', partnerDesk('Supplier')],
])

/**
 * Keep quotes, ampersands and angle brackets out of these rules: html escapes this plain string,
 * and browsers don't decode entities inside a style element.
 */
const style = `
  body { margin: 0 auto; max-width: 720px; padding: 16px; background: #f4f6f8; color: #1f2329; font: 16px/1.6 system-ui, sans-serif }
  h1 { font-size: 20px }
  /* The next request moves under the finger: a second tap must not decide about it, too. */
  form { animation: rest 0.8s }
  @keyframes rest { 0%, 99% { pointer-events: none } }
  form { margin: 16px 0; padding: 16px; border-radius: 8px; background: #fff }
  p { margin: 4px 0 12px; color: #5c6470; white-space: pre-line }
  textarea, button { min-height: 44px; padding: 0 12px; border: 1px solid #c9d0d8; border-radius: 6px; background: #fff; font: inherit }
  textarea { box-sizing: border-box; width: 100%; margin-bottom: 12px; padding: 8px 12px; field-sizing: content }
  button { min-width: 88px; color: #1668b0 }
`

/**
 * The keys are the field names of the forms below. The ids have to arrive as numbers, since they
 * are compared with === to those of the records.
 */
const sentForm = { desk: String, id: Number, changed: Number, decision: String, opinion: String }
type SentForm = Sent<typeof sentForm>

/**
 * Requests appear in the order of the desks map, each tagged with the word of its desk so that its
 * form can send it back.
 */
const waitingFor = (world: World, me: Staff) =>
  [...desks].flatMap(([desk, { waiting }]) =>
    waiting(world, me).map(request => ({ desk, ...request })),
  )

/** The word tells why a decision was not taken; what was typed for it stays. */
function pageFor(world: World, me: Staff, word = '', sent: SentForm = {}) {
  // Read afresh on every drawing, so after a refused decision the forms already carry the current
  // change stamps.
  const waiting = waitingFor(world, me)
  // On a plain visit sent is empty, its desk matches none, and every field starts blank.
  const typedFor = ({ desk, id }: SentForm) =>
    desk === sent.desk && id === sent.id ? sent.opinion : ''
  // Approving skips the browser's check for an opinion through formnovalidate, while refusing
  // demands one. HTML drops a line break straight after the textarea tag, so the one here never
  // becomes part of the opinion.
  const forms = waiting.map(
    ({ desk, id, title, about, reason, changed }) =>
      html`<form method="post">
        <strong>${title}</strong>
        <p>${about}</p>
        ${reason && html`<p>申请原因：${reason}</p>`}
        <input type="hidden" name="desk" value="${desk}" />
        <input type="hidden" name="id" value="${id}" />
        <input type="hidden" name="changed" value="${changed}" />
        <textarea name="opinion" rows="1" placeholder="审批意见" aria-label="审批意见" required>
${typedFor({ desk, id })}</textarea>
        <button name="decision" value="approve" formnovalidate>同意</button>
        <button name="decision" value="refuse">驳回</button>
      </form>`,
  )
  return html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>审批</title>
      <style>
        ${style}
      </style>
      <h1>${me.name}的审批（${waiting.length}）</h1>
      ${word && html`<p role="status">${word}</p>`} ${forms}
    </html>`
}

/**
 * Each post ends in one of two ways: a decision taken leads back to the list by a redirect, a
 * refused one redraws the page with the reason and the typed opinion.
 */
export function createWorkflow(world: World) {
  const signIn = basicAuth({
    realm: 'The account of the approver',
    invalidUserMessage: '请用审批人的账号登录',
    verifyUser(name, password, c) {
      const member = world.staff.find(({ account }) => account === name)
      // The handlers read this member as c.var.me. For an unknown name it is undefined, but then
      // the check below fails and no handler runs.
      c.set('me', member)
      return Boolean(member) && password === settings.demoPassword
    },
  })

  // The order counts: the sign-in has to come before the routes, which need the member, and the
  // size limit before the body is parsed. Browsers attach the sign-in to every request by
  // themselves, hence the csrf check on posted forms.
  return new Hono<Env>()
    .use(csrf(), signIn, bodyLimit({ maxSize: 50_000 }))
    .get('/', c => c.html(pageFor(world, c.var.me)))
    .post('/', async c => {
      const { me } = c.var
      const form = await c.req.parseBody()
      // Declared outside the try so that the catch can put the opinion back. It stays empty if
      // reading the form itself is refused.
      let sent: SentForm = {}
      try {
        sent = read(form, sentForm)
        const { desk = '', id, changed, decision, opinion = '' } = sent
        const { decide } = desks.get(desk) ?? refuse('该审批不存在')
        // Searches only what waits for this member now. If nothing is found, the stamp comparison
        // is skipped and decide alone judges the id.
        const request = waitingFor(world, me).find(one => one.desk === desk && one.id === id)
        // Compares the stamp the form was drawn with to the present one, before anything is
        // decided.
        if (request) refuseUnseen(changed, request.changed)
        // Any value other than "approve", even a missing one, counts as a refusal. An opinion of
        // blanks alone arrives as the empty text.
        decide(world, me, id, decision === 'approve', opinion.trim())
      } catch (error) {
        if (!(error instanceof HTTPException)) throw error
        return c.html(pageFor(world, me, error.message, sent))
      }
      // With 303 the browser fetches the list by GET, so reloading doesn't send the decision
      // again. The path is absolute and must match where this app is mounted.
      return c.redirect('/workflow', 303)
    })
}
