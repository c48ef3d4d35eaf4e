// Texts that the server shapes: paragraphs, lists and bold words stay, and links lead to records. Nothing else of their
// markup comes to life: of a tag no more than its name is taken.
import type { FeedLink } from './feed'

export type Piece = string | FeedLink | { tag: string; inside: Piece[] }

const shaping = ['b', 'strong', 'i', 'em', 'u', 's', 'small', 'p', 'div', 'span', 'br', 'ul', 'li']
/** A bracket that only looks like the start of a tag, as in a typed "a<b", is text. */
const strayBracket = new RegExp(`<(?!/?(?:a|font|${shaping.join('|')})\\b[^<>]*>)`, 'gi')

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

/** A document of its own runs no script and loads no picture. */
export function readMarkup(text: string) {
  const page = new DOMParser().parseFromString(text.replace(strayBracket, '&lt;'), 'text/html')
  return [...page.body.childNodes].map(readNode)
}
