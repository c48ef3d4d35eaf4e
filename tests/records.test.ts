/*
 * Makes sure that no two kinds of records, and no two rights, share a code and become
 * indistinguishable.
 */
import { expect, test } from 'vitest'
import { kinds } from '@/records/kinds'
import { rights } from '@/records/rights'

test.each([
  ['kinds of records', Object.values(kinds).map(({ code }) => code)],
  ['rights', Object.values(rights)],
])('no two %s go by the same code', (_, codes) => {
  expect(codes.filter((code, at) => codes.indexOf(code as never) !== at)).toEqual([])
})
