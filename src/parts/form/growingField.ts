import type { ObjectDirective } from 'vue'
import { textHeight } from '@/platform/keyboard'

function fit(field: HTMLTextAreaElement) {
  field.style.height = `${textHeight(field)}px`
}

const fitsByItself = CSS.supports('field-sizing', 'content')
if (!fitsByItself)
  addEventListener('resize', () => document.querySelectorAll('textarea').forEach(fit))

/** A text field as high as its text, where the browser doesn't see to it. */
export const vGrowing: ObjectDirective<HTMLTextAreaElement> = fitsByItself
  ? {}
  : { mounted: fit, updated: fit }
