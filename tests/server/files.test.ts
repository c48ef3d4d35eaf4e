// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { ask, server, startServer, upload } from './ask'

beforeEach(startServer)

test('a file is served under its own address alone, and never runs as a page', async () => {
  const { host, files } = await upload('car', 'a|b.html')
  expect(host).toBe('http://server/web')
  const file = await server.api.request(host + files.replace('|', ''))
  expect(file.status).toBe(200)
  expect(file.headers.get('content-security-policy')).toContain('sandbox')
})

test('an id never comes back, also when its file or record has been deleted', async () => {
  const ids = [await upload('car'), await upload('car')].map(({ id }) => id)
  await ask('car', `POST Attach/Del/${ids[0]}`)
  ids.push((await upload('car')).id)

  for (let n = 0; n < 2; n++) {
    const contact = {
      name: '宋雅',
      contactDept: '采购部',
      resourceType: 'Customer',
      resourceId: 2001,
    }
    await ask('car', 'POST contact/create', contact)
    const [{ id }] = server.world.contacts
    ids.push(id)
    await ask('car', 'POST contact/delete', { id })
  }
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
  const customer = { fullName: '海棠塑业', poolId: '501', credentials: `${foreign},${own}` }
  const { data: id } = await ask<number>('car', 'POST customer', customer)
  expect(await filesOf(id)).toEqual([own])

  server.world.matesOf('Customer', id).push({ league: 1002, level: 2, hasDynamicNoteRight: true })
  const change = { ...customer, id, credentials: `${own},${foreign},${second}` }
  expect(await ask('engineering', 'PUT customer/modify', change)).toMatchObject({ status: 0 })
  expect(await filesOf(id)).toEqual([own, foreign])
})
