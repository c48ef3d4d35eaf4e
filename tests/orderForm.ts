// Filling in the forms of orders.
import { expect } from 'vitest'
import { front, onTop, server, tap, windows } from './screen'

export const fields = (label: string) =>
  front().querySelectorAll<HTMLTextAreaElement>(`textarea[aria-label="${label}"]`)
export const valueOf = (label: string) =>
  front().querySelector<HTMLElement>(`[aria-label="${label}"]`)!.textContent!.trim()
/** Opens the picker of a row and takes what reads so. */
export async function choose(label: string, choice: string) {
  const form = windows().at(-1)!
  await tap(label)
  await expect.poll(() => windows().at(-1)).not.toBe(form)
  await tap(choice)
  await onTop(form)
}
/** Taps the row of a list that holds this text. */
export async function tapRow(text: string) {
  const row = () =>
    [...front().querySelectorAll('li button')].find(one => one.textContent!.includes(text))
  await expect.poll(row).toBeDefined()
  ;(row() as HTMLElement).click()
}

/** Those of the seller that orders can be written for. */
export const own = (kind: 'customers' | 'suppliers') =>
  server.world[kind].filter(
    ({ ownerId, approvalStatus, pooled }) => ownerId === 1002 && approvalStatus === '4' && !pooled,
  )
export const addressesOf = (partner: { id: number }) =>
  server.world.addresses.filter(({ resourceId }) => resourceId === partner.id)
