// What a user types into a search, and what a row shows: the server and the lists on the phone compare them alike.

/** Neither the case nor the width of letters counts, nor do blanks. */
const plain = (text: string) => text.normalize('NFKC').toLowerCase().replace(/\s/g, '')

/** Whether two texts are the same to whoever reads them. */
export const readAlike = (one: string, other: string) => plain(one) === plain(other)

/** Tells the rows that show every typed word, each in whichever text. Times and amounts are for filters. */
export function foundBy(typed = '') {
  const words = typed.split(/\s/).map(plain).filter(Boolean)
  if (!words.length) return () => true
  return (...shown: (string | null | undefined)[]) => {
    const texts = shown.map(text => plain(text ?? ''))
    return words.every(word => texts.some(text => text.includes(word)))
  }
}
