// Named windows in a stack: a name is open at most once, and what stands on top is on screen.
import { markRaw, shallowReactive, type Component } from 'vue'
import { closeAlert, notices } from './alerts'

const pages = import.meta.glob<{ default: Component }>('../pages/**/*.vue')
const load = (path: string) => pages[`../pages/${path}.vue`]

export const hasPage = (path: string) => Boolean(load(path))
/** Fetches the code of a page that will probably be opened. */
export const preparePage = (path: string) => void load(path)?.().catch(() => {})

type Callable = (...values: never[]) => unknown

export interface OpenWindow {
  id: number
  name: string
  path: string
  page: Component | null
  /** The page's code could not be fetched. */
  failed: boolean
  /** A window of the shell: it appears without sliding in, and the back key leaves the app there. */
  base: boolean
  /** Start keys with the value that the page was loaded for. */
  startedFrom: Map<string, string>
  /** What other windows may call here, by frame and name: 'content.reloadData'. */
  offers: Map<string, Callable>
  /** Closes each open panel of the window, the newest last. */
  panels: (() => void)[]
  /** Asked before the back key closes the window; true keeps it open. */
  beforeBack?: () => boolean | void
}

export const stack = shallowReactive<OpenWindow[]>([])
let opened = 0

/** Shown for a page that does not exist yet. */
const comingSoon = 'CommonUnopen'

export function loadPage(window: OpenWindow) {
  window.failed = false
  const page = load(window.path) ?? load(comingSoon)
  void page?.().then(
    module => {
      window.page = markRaw(module.default)
    },
    () => {
      window.failed = true
    },
  )
}

/** Brings an open window forward as it stands, unless it holds another page or was started for another record. */
export function openWindow(
  name: string,
  path: string,
  stored: (key: string) => string,
  base = false,
) {
  const at = stack.findIndex(window => window.name === name)
  const open = stack[at]
  if (open?.path === path && [...open.startedFrom].every(([key, value]) => stored(key) === value)) {
    if (at < stack.length - 1) stack.push(...stack.splice(at, 1))
    return
  }
  const window: OpenWindow = shallowReactive({
    id: ++opened,
    name,
    path,
    page: null,
    failed: false,
    base,
    startedFrom: new Map(),
    offers: new Map(),
    panels: shallowReactive([]),
  })
  if (open) stack.splice(at, 1)
  stack.push(window)
  loadPage(window)
}

/** Closes whatever window has the name now, or this very window. */
export function closeWindow(which: string | OpenWindow) {
  const at = stack.findIndex(window => window === which || window.name === which)
  if (at >= 0) stack.splice(at, 1)
}

/** What the header's left key does: the window closes, with the panels that hang under its header. */
export function leave() {
  const window = stack.at(-1)
  if (window && !window.beforeBack?.() && !window.base) closeWindow(window)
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

/** Runs a call text in a frame of a window, later; a target that is not there does nothing. */
export function evaluate(name: string, frame: string, text: string) {
  const [callee, values] = parseCall(text) ?? []
  if (!callee) return
  setTimeout(() => {
    const window = stack.find(open => open.name === name)
    window?.offers.get(frame ? `${frame}.${callee}` : callee)?.(...(values as never[]))
  })
}

export const callText = (name: string, ...values: unknown[]) =>
  `${name}(${values.map(value => JSON.stringify(value ?? null)).join(',')})`
