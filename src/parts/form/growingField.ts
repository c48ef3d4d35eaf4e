import type { ObjectDirective } from 'vue'
import { textHeight } from '@/platform/keyboard'

function fit(field: HTMLTextAreaElement) {
  field.style.height = `${textHeight(field)}px`
}

const fitsByItself = CSS.supports('field-sizing', 'content')
if (!fitsByItself)
  addEventListener('resize', () => document.querySelectorAll('textarea').forEach(fit))

/** What Enter does in a field that it breaks no line in. The Enter that only ends a composed word is no line break. */
export function onEnter(event: InputEvent, act: (field: HTMLTextAreaElement) => void) {
  if (event.inputType !== 'insertLineBreak') return
  event.preventDefault()
  act(event.target as HTMLTextAreaElement)
}

/** A text field as high as its text, where the browser doesn't see to it. */
export const vGrowing: ObjectDirective<HTMLTextAreaElement> = fitsByItself
  ? {}
  : { mounted: fit, updated: fit }
