import { codeTables, dictionaries } from '../codes.ts'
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

  api.post('/codeDetail/getCodeDetails', async c => {
    const { ctCode = '', cvParm1 } = await body(c, { ctCode: String, cvParm1: String })
    const entries = codeTables.get(ctCode) ?? refuse('没有该代码表')
    return ok(
      c,
      entries.filter(entry => !cvParm1 || entry.cvParm1 === cvParm1),
    )
  })
}
