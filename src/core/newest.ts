/**
 * Tells late answers from the one that counts. Each call begins a question, and answers a function that says whether it is
 * still the newest one.
 */
export function newestOnly() {
  let newest = 0
  return function newQuestion() {
    const own = ++newest
    return () => own === newest
  }
}
