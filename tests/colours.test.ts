/*
 * Reads the colour variables from the style sheet and checks that every text colour keeps a
 * contrast of at least 4.5 on each ground, the WCAG level AA limit for normal text.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const style = readFileSync('src/style.css', 'utf8')
/**
 * Short codes are doubled digit by digit, so that 1af becomes 11aaff and splits into three pairs.
 */
const colours = Object.fromEntries(
  [...style.matchAll(/--([\w-]+): #(\w+);/g)].map(([, name, code]) => [
    name,
    code.length === 3 ? code.replace(/./g, '$&$&') : code,
  ]),
)

/** How bright the eye finds a colour, from 0 to 1. */
function brightness(colour: string) {
  const [red, green, blue] = colour.match(/../g)!.map(part => {
    const value = parseInt(part, 16) / 255
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
function contrast(one: string, other: string) {
  const [dark, light] = [one, other]
    .map(name => brightness(colours[name]))
    .toSorted((a, b) => a - b)
  // Black on white gives 1.05 / 0.05 = 21, the highest possible; equal colours give 1.
  return (light + 0.05) / (dark + 0.05)
}

it.each(['text', 'text-2', 'text-3', 'blue', 'red', 'green'])(
  'text in the colour %s can be read outdoors, wherever it stands',
  text => {
    for (const ground of ['card', 'page', 'pressed', 'blue-soft'])
      expect(contrast(text, ground), ground).toBeGreaterThanOrEqual(4.5)
  },
)
