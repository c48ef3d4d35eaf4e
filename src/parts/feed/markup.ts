// Texts that the server shapes: paragraphs, lists and bold words stay, and links lead to records. Nothing else of their
// markup comes to life: of a tag no more than its name is taken.
import type { FeedLink } from './feed'

export type Piece = string | FeedLink | { tag: string; inside: Piece[] }

const shaping = ['b', 'strong', 'i', 'em', 'u', 's', 'small', 'p', 'div', 'span', 'br', 'ul', 'li']
/** Nothing but attributes follows its name: the "A<B, and B>C" that somebody has typed is no tag. */
const tag = `</?(?:a|font|${shaping.join('|')})(?:\\s*/?|\\s+[\\w-]+\\s*=[^<>]*)>`
const tagOrBracket = new RegExp(`(${tag})|[<>]`, 'gi')

function readNode(node: Node): Piece {
  if (!(node instanceof Element)) return node.textContent ?? ''
  if (node.classList.contains('checkThis')) {
    const [type, id, operType] = ['type', 'id', 'operType'].map(name => node.getAttribute(name))
    return {
      text: node.textContent ?? '',
      type: type ?? '',
      id: id ?? '',
      operType: operType ?? '',
    }
  }
  const tag = node.tagName.toLowerCase()
  const inside = [...node.childNodes].map(readNode)
  return { tag: shaping.includes(tag) ? tag : 'span', inside }
}

export function readMarkup(text: string) {
  // Any other bracket is text, such as that of a typed "a<b".
  const html = text.replace(
    tagOrBracket,
    (found, tag?: string) => tag ?? (found === '<' ? '&lt;' : '&gt;'),
  )
  // A document of its own runs no script and loads no picture.
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return [...body.childNodes].map(readNode)
}
