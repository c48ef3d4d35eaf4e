// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { createSite } from '../../server/site'
import { ask, memberOf, server, startServer, upload } from './ask'

beforeEach(startServer)

test('a file is served under its own address alone, and never runs as a page', async () => {
  const { host, files } = await upload('car', 'a|b.html')
  expect(host).toBe('http://server/web')
  const file = await server.api.request(host + files.replace('|', ''))
  expect(file.status).toBe(200)
  // The sandbox directive is what makes a browser treat an uploaded HTML file as cut off from the
  // site instead of as one of its pages.
  expect(file.headers.get('content-security-policy')).toContain('sandbox')
})

test('an id never comes back, also when its file or record has been deleted', async () => {
  const ids = [await upload('car'), await upload('car')].map(({ id }) => id)
  await ask('car', `POST Attach/Del/${ids[0]}`)
  // Uploading after a deletion catches ids that are derived from the number of files left, as such
  // an id would repeat.
  ids.push((await upload('car')).id)

  for (let n = 0; n < 2; n++) {
    const contact = {
      name: '宋雅',
      contactDept: '采购部',
      resourceType: 'Customer',
      resourceId: 2001,
    }
    await ask('car', 'POST contact/create', contact)
    // A new contact stands first in the array, and its id has to be read before the record is
    // deleted.
    const [{ id }] = server.world.contacts
    ids.push(id)
    await ask('car', 'POST contact/delete', { id })
  }
  // Two uploads, one more after the deletion and two contacts make five. They share one set, so a
  // contact may not reuse the id of a file either.
  expect(new Set(ids).size).toBe(5)
})

test('a customer takes the uploads of the sender, keeps what it holds, and gets at no other file', async () => {
  const filesOf = async (id: number) => {
    const { data } = await ask<{ id: number }[]>('car', `GET customer/credentials/${id}`)
    return data.map(file => file.id)
  }
  const [foreign, own, second] = [
    await upload('engineering'),
    await upload('car'),
    await upload('car'),
  ].map(({ id }) => id)
  // The list names a file of another sender next to the customer's own. The creation succeeds and
  // the foreign file is left out without an error.
  const customer = { fullName: '海棠塑业', poolId: '501', credentials: `${foreign},${own}` }
  const { data: id } = await ask<number>('car', 'POST customer', customer)
  expect(await filesOf(id)).toEqual([own])

  // Level 2 lets this mate change the customer, which makes them the sender of the next request.
  server.world.matesOf('Customer', id).push({ league: 1002, level: 2, hasDynamicNoteRight: true })
  // Three cases in one list: own is another member's file but already held, so it stays; foreign
  // is now the sender's upload, so it is added; second is neither and is dropped.
  const change = { ...customer, id, credentials: `${own},${foreign},${second}` }
  expect(await ask('engineering', 'PUT customer/modify', change)).toMatchObject({ status: 0 })
  expect(await filesOf(id)).toEqual([own, foreign])
})

test('the files of an opportunity are for those who work on it, and changed by those who may change it', async () => {
  const opportunity = 40_001
  const add = async (account: string) => {
    const form = new FormData()
    form.append('file', new File(['a'], 'a.txt'))
    const key = server.openSession(memberOf(account))
    // The session key travels in the address here, next to a multipart body that carries the file.
    const address = `http://server/web/Attach/createByApp/2/${opportunity}?_s=${key}`
    const reply = await server.api.request(address, { method: 'POST', body: form })
    return (await reply.json()).status
  }
  const query = { resourceType: 2, resourceId: opportunity, orgName: 'a.txt' }
  const list = async (account: string) =>
    (await ask<{ id: number }[]>(account, 'POST Attach/GetList/10/1', query)).data?.length

  expect(await add('car')).toBe(0)
  // Whoever has no access gets no list at all, hence undefined and not 0.
  expect([await list('car'), await list('manager'), await list('engineering')]).toEqual([
    1,
    1,
    undefined,
  ])
  // The manager could read the list above and is still refused here: seeing the files doesn't
  // include adding to them.
  expect([await add('manager'), await add('engineering')]).toEqual([1, 1])

  const { id } = server.world.files.at(-1)!
  const team = server.world.matesOf('Chance', opportunity)
  // A mate of level 1 may not delete the file, one of level 2 may. The level is raised on the
  // entry the server itself reads, so it takes effect at once.
  team.unshift({ league: 1002, level: 1, hasDynamicNoteRight: true })
  expect(await ask('engineering', `POST Attach/Del/${id}`)).toMatchObject({ status: 1 })
  team[0].level = 2
  expect(await ask('engineering', `POST Attach/Del/${id}`)).toMatchObject({ status: 0 })
})

test('a preview shows markup as text, and only the app may frame it', async () => {
  // Both the name and the content carry markup. Unescaped, the closing pre tag would end the block
  // in which the text is shown and let the script after it become part of the page.
  const { path } = server.world.keepFile(
    '<b>.txt',
    'text/plain',
    new TextEncoder().encode('</pre><script>1</script>'),
  )
  const furl = `http://server/web${path}`
  const { data } = await ask<string>('car', 'POST Attach/docsview', { furl, ssl: 1 })
  const page = await createSite(server).request(data)
  expect(page.headers.get('x-frame-options')).toBe('SAMEORIGIN')
  // The pattern wants the sandbox and the limit on framing in one policy, in this order.
  expect(page.headers.get('content-security-policy')).toMatch(/sandbox.*frame-ancestors 'self'/)
  const text = await page.text()
  expect(text).toContain('&lt;b&gt;.txt')
  expect(text).toContain('&lt;/pre&gt;&lt;script&gt;')
})

test('a preview reads a text in the old Chinese encoding', async () => {
  // These bytes aren't valid UTF-8, so the expected words appear only if the preview turns to
  // another encoding.
  const { path } = server.world.keepFile(
    'a.txt',
    'text/plain',
    new Uint8Array([0xb1, 0xa8, 0xbc, 0xdb]),
  )
  const page = await createSite(server).request(`/web${path.replace('files', 'preview')}`)
  expect(await page.text()).toContain('<pre>报价</pre>')
})

// Script types and a missing type are served as plain bytes, which a browser doesn't run or show
// as a page; an image keeps its type.
test.each([
  ['text/javascript', 'application/octet-stream'],
  ['application/x-javascript', 'application/octet-stream'],
  ['', 'application/octet-stream'],
  ['image/png', 'image/png'],
])('a file of the type "%s" is served as %s', async (type, served) => {
  const { path } = server.world.keepFile('a', type, new Uint8Array(1))
  const { headers } = await server.api.request(path)
  expect(headers.get('content-type')).toBe(served)
})
