// Named windows in a stack: a name is open at most once, and what stands on top is on screen.
import { markRaw, shallowReactive, type Component } from 'vue'
import { closeAlert, notices } from './alerts'
import { getLocVal } from './store'

/** The app adds the type of its map here, so that a wrong address doesn't compile. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Register {}
export type Address = Register extends { pages: infer Pages } ? keyof Pages & string : string

type LastPart<Path extends string> = Path extends `${string}/${infer Rest}` ? LastPart<Rest> : Path
/** What a window is called unless its opener names it. */
export type WindowName = LastPart<Address>

/** Fetches the code of a screen. */
export type LoadScreen = () => Promise<unknown>

/** The screens by their addresses: at hand, or to be fetched. */
type PageMap = Record<Address, Component | LoadScreen>
let map: PageMap

/** Must have been called before the first window opens. */
export const usePages = (pages: PageMap) => {
  map = pages
}

const isAtHand = (page: Component | LoadScreen): page is Component => typeof page === 'object'

const phoneRests = () =>
  new Promise<unknown>(rests => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(rests)
    else setTimeout(rests, 500) // an iPhone doesn't tell when it rests
  })

/** Pages that will probably be opened, the next one first. */
const likely: Address[] = []
let isPreparing = false

async function prepareLikely() {
  isPreparing = true
  while (likely.length) {
    await phoneRests()
    const page = map[likely.shift()!]
    if (!isAtHand(page)) await page().catch(() => {})
  }
  isPreparing = false
}

/**
 * Fetches the code of pages that will probably be opened. Those of the newest screen go first, and one at a time: what the
 * user opens meanwhile has the line nearly to itself.
 */
export function preparePage(...addresses: Address[]) {
  likely.unshift(...addresses)
  if (!isPreparing) void prepareLikely()
}

type Callable = (...values: never[]) => unknown

export interface OpenWindow {
  id: number
  name: string
  address: Address
  screen: Component | null
  /** The screen's code could not be fetched. */
  failed: boolean
  /** A window of the shell: it appears without sliding in, and the back key leaves the app there. */
  base: boolean
  /** Start keys with the value that the screen was loaded for. */
  startedFrom: Map<string, string>
  /** What other windows may call here. */
  offers: Map<string, Callable>
  /** Closes each open panel of the window, the newest last. */
  panels: (() => void)[]
  /** Whether the user has written something in it that would be lost with it. */
  holdsWork?: () => boolean
  /** Asked before the back key closes the window; true keeps it open. */
  beforeBack?: () => boolean | void
  /** How many changes that it has a part in are on their way to the server. */
  sending: number
  /** How many of them wait for an answer of the user first. */
  asking: number
  /** Such a change closes the window: it opens no other one over itself. */
  leaving: boolean
  /** When it last came forward by itself, in milliseconds. */
  cameBackAt: number
  /** What the window is a step of: it goes with the other steps of the same, not with those of the next one. */
  task?: object
}

export const stack = shallowReactive<OpenWindow[]>([])
/** Windows that were left while they send: they wait out of sight for the answer. */
export const waiting = shallowReactive<OpenWindow[]>([])

export const nameOf = (address: Address) => address.split('/').at(-1) as WindowName

let opened = 0

const patience = 8000

/** Answers whether the screen's code has come. Without a network it may still be waited for, and comes all the same. */
export async function loadScreen(window: OpenWindow) {
  const page = map[window.address]
  if (isAtHand(page)) {
    window.screen = markRaw(page)
    return true
  }
  window.failed = false
  const tell = () => {
    window.failed = !window.screen
  }
  setTimeout(tell, patience)
  const module = (await page().catch(() => undefined)) as { default: Component } | undefined
  if (module) window.screen = markRaw(module.default)
  tell()
  return !window.failed
}

const isStartedFor = ({ startedFrom }: OpenWindow) =>
  [...startedFrom].every(([key, value]) => getLocVal(key) === value)

/**
 * The windows of these names that led to a window: earlier steps of the same task, or what stood there before its first one.
 * Those that have been opened since may have the names, too, and so may those that an older one has come back over.
 */
export function windowsBelow(window: OpenWindow, names: string[]) {
  const isStep = ({ task }: OpenWindow) => task === window.task
  const first = stack.find(isStep) ?? window
  const older = stack.filter(one =>
    isStep(one) ? one.id < window.id : !one.task && one.id < first.id,
  )
  const nearest = names.map(name => older.findLast(one => one.name === name))
  return older.filter(one => nearest.includes(one))
}

/**
 * Brings an open window forward as it stands, unless it holds another page or was started for another record: then the new
 * one takes its place. What belongs to another task stays as it is, and so does what the user has written.
 */
export function openWindow(address: Address, name: string = nameOf(address), base = false) {
  const task = base ? undefined : stack.at(-1)?.task // a picker belongs to the step that asks
  const sisters = stack.filter(window => window.name === name && window.task === task)
  const open = sisters.findLast(window => window.address === address && isStartedFor(window))
  if (open) {
    if (open !== stack.at(-1)) stack.push(...stack.splice(stack.indexOf(open), 1))
    return
  }
  const window: OpenWindow = shallowReactive({
    id: ++opened,
    name,
    address,
    screen: null,
    failed: false,
    base,
    startedFrom: new Map(),
    offers: new Map(),
    panels: shallowReactive([]),
    sending: 0,
    asking: 0,
    leaving: false,
    cameBackAt: 0,
    task,
  })
  for (const sister of sisters) if (!sister.holdsWork?.()) leaveWindow(sister)
  stack.push(window)
  void loadScreen(window)
}

/** Closes whatever window has the name now, or this very window. */
export function closeWindow(which: string | OpenWindow) {
  for (const windows of [stack, waiting]) {
    const at = windows.findLastIndex(window => window === which || window.name === which)
    if (at >= 0) return void windows.splice(at, 1)
  }
}

/** Closes a window that the user leaves. While it has a part in a change, it waits out of sight. */
export function leaveWindow(window: OpenWindow) {
  closeWindow(window)
  if (window.sending) waiting.push(window)
}

/**
 * Ends the wait of a window that was left while it sent: it closes, or comes forward again as it was. The user is busy with
 * something else by then: what comes back begins a task of its own, with the windows that come back for the same reason.
 */
export function endWait(window: OpenWindow, comesBack: boolean, task: object = {}) {
  const isOver = comesBack || !window.sending
  if (!isOver || !waiting.includes(window)) return
  closeWindow(window)
  if (!comesBack) return
  window.task ??= task
  window.cameBackAt = Date.now()
  stack.push(window)
}

/** A tap or the back key in this very moment is meant for what the window has just covered. */
export const hasJustComeBack = () => Date.now() - (stack.at(-1)?.cameBackAt ?? 0) < 500

/** Puts what stands on top under everything else. */
export function sendToBack() {
  stack.unshift(...stack.splice(-1))
}

export function closeAllBut(name: string) {
  stack.splice(0, Infinity, ...stack.filter(window => window.name === name))
  waiting.length = 0
}

/** A tab whose code could not be fetched shows no way to the others: it can be left like any window. */
export const staysOpen = ({ base, failed }: OpenWindow) => base && !failed

/** What the header's left button does: the window closes, with the panels that hang under its header. */
export function leave() {
  const window = stack.at(-1)
  if (!window || window.beforeBack?.() || staysOpen(window)) return
  leaveWindow(window)
}

/** What the phone's back key does: an alert closes, then the newest panel, then the window. */
export function goBack() {
  const panel = stack.at(-1)?.panels.at(-1)
  if (notices.alerts.length) closeAlert()
  else if (panel) panel()
  else leave()
}

/** A call text is a name with JSON values or texts in single quotes: reloadData(true), setRead('2'); */
export function parseCall(text: string): [name: string, values: unknown[]] | undefined {
  const [, name, list] = /^\s*([\w$]+)\((.*)\)\s*;?\s*$/s.exec(text) ?? []
  if (!name) return
  const json = list.replace(/"(?:[^"\\]|\\.)*"|'((?:[^'\\]|\\.)*)'/g, (whole, quoted?: string) =>
    quoted === undefined ? whole : JSON.stringify(quoted.replace(/\\(.)/g, '$1')),
  )
  try {
    return [name, JSON.parse(`[${json}]`)]
  } catch {
    return
  }
}

/** Runs a call text in a window, and answers what comes of it; nothing when the window doesn't offer it. */
export function callWindow({ offers }: OpenWindow, text: string): unknown {
  const [callee, values] = parseCall(text) ?? []
  const run = callee && offers.get(callee)
  return run ? run(...(values as never[])) : undefined
}

/**
 * The same by the window's name, once the caller is through; a target that is not there does nothing. Of several, the caller
 * itself or the one that it stands on is meant.
 */
export function evaluate(name: string, text: string, caller?: OpenWindow) {
  const hasName = (window: OpenWindow) => window.name === name
  const near = caller && stack.slice(0, stack.indexOf(caller) + 1).findLast(hasName)
  queueMicrotask(() => {
    const window = near ?? [...waiting, ...stack].findLast(hasName)
    if (window) callWindow(window, text)
  })
}

export const callText = (name: string, ...values: unknown[]) =>
  `${name}(${values.map(value => JSON.stringify(value ?? null)).join(',')})`
