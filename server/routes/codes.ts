/*
 * Answers lookups in dictionaries and code tables, which it reads but never changes. A dictionary
 * is named in the path and returned whole; a code table is named in the body and then filtered,
 * either by its two parameters or by keyword and page. An unknown dictionary is answered as not
 * found, whereas an unknown table is refused.
 */
import { foundBy } from '../../src/records/search.ts'
import { codeTables, dictionaries } from '../business/codes.ts'
import { body, ok, pageOf, refuse, type Routes } from '../http.ts'

const tableOf = (code = '') => codeTables.get(code) ?? refuse('没有该代码表')

export const codeRoutes: Routes = api => {
  for (const path of [
    '/dict/list/cn/:type',
    '/dict/getAll/:type',
    '/sys/dict/getAll/:type',
  ] as const) {
    api.get(path, c => {
      const entries = dictionaries.get(c.req.param('type'))
      return entries ? ok(c, entries) : c.notFound()
    })
  }

  // Some callers end the path with a slash.
  const paths = ['/codeDetail/getCodeDetails', '/codeDetail/getCodeDetails/']
  api.on('POST', paths, async c => {
    const query = await body(c, { ctCode: String, cvParm1: String, cvParm2: String })
    // A parameter that is missing or empty sets no condition; one that is given must match
    // exactly.
    const found = tableOf(query.ctCode).filter(
      ({ cvParm1, cvParm2 }) =>
        (!query.cvParm1 || query.cvParm1 === cvParm1) &&
        (!query.cvParm2 || query.cvParm2 === cvParm2),
    )
    return ok(c, found)
  })

  api.post('/codeDetail/query', async c => {
    const sent = { ctCode: String, keyWord: String, pageNumber: Number, pageSize: Number }
    const { ctCode, keyWord, pageNumber = 1, pageSize = 20 } = await body(c, sent)
    const isFound = foundBy(keyWord)
    // Code and name are joined by a colon, so a keyword can hit either.
    const found = tableOf(ctCode).filter(({ cvCode, cvName }) => isFound(`${cvCode}:${cvName}`))
    return ok(c, pageOf(found, pageNumber, pageSize))
  })
}
