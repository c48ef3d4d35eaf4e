import { codeTables, dictionaries } from '../business/codes.ts'
import { body, ok, refuse, type Routes } from '../http.ts'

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
    const entries = codeTables.get(query.ctCode ?? '') ?? refuse('没有该代码表')
    const found = entries.filter(
      ({ cvParm1, cvParm2 }) =>
        (!query.cvParm1 || query.cvParm1 === cvParm1) &&
        (!query.cvParm2 || query.cvParm2 === cvParm2),
    )
    return ok(c, found)
  })
}
