// Filling in the forms of orders.
import { expect, vi } from 'vitest'
import { nextTick } from 'vue'
import { stack } from '@/platform/windows'
import { front, server, tap } from './screen'

export const windows = () => stack.map(({ name }) => name)
export const onTop = (name: string) =>
  vi.waitFor(() => expect(windows().at(-1)).toBe(name), { timeout: 10_000 })

export const fields = (label: string) =>
  front().querySelectorAll<HTMLTextAreaElement>(`textarea[aria-label="${label}"]`)
/** Types into the field with this label; of several products, into the one that is meant. */
export async function type(label: string, text: string, nth = 0) {
  await nextTick() // a window that has just been opened isn't drawn yet
  await vi.waitFor(() => expect(fields(label)[nth]).toBeDefined(), { timeout: 10_000 })
  const field = fields(label)[nth]
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
  field.dispatchEvent(new Event('change', { bubbles: true }))
}
export const valueOf = (label: string) =>
  front().querySelector<HTMLElement>(`[aria-label="${label}"]`)!.textContent!.trim()
/** Opens the picker of a row and takes what reads so. */
export async function choose(label: string, choice: string) {
  const form = windows().at(-1)!
  await tap(label)
  await vi.waitFor(() => expect(windows().at(-1)).not.toBe(form))
  await tap(choice)
  await onTop(form)
}
/** Taps the row of a list that holds this text. */
export async function tapRow(text: string) {
  const row = () =>
    [...front().querySelectorAll('li button')].find(one => one.textContent!.includes(text))
  await vi.waitFor(() => expect(row()).toBeDefined(), { timeout: 10_000 })
  ;(row() as HTMLElement).click()
}
export function tapTwice(label: string) {
  const button = [...front().querySelectorAll('button')].find(
    one => one.textContent!.trim() === label,
  )!
  button.click()
  button.click()
}

/** Those of the seller that orders can be written for. */
export const own = (kind: 'customers' | 'suppliers') =>
  server.world[kind].filter(
    ({ ownerId, approvalStatus, pooled }) => ownerId === 1002 && approvalStatus === '4' && !pooled,
  )
export const addressesOf = (partner: { id: number }) =>
  server.world.addresses.filter(({ resourceId }) => resourceId === partner.id)
