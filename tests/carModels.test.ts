/*
 * Drives the car model list, its search and its detail through the test server, tapping by visible
 * text as one of two accounts. Each test starts a screen, then looks at the requests that went out
 * or at the page on top. The scope chosen in the list has to travel into the search, so both are
 * compared by the body they post.
 */
import { expect, it } from 'vitest'
import { received } from '@/core/handOff'
import { back, front, gone, onTop, see, sent, server, start, tap } from './screen'

const openDetail = (account: 'car' | 'manager', id = 3001) =>
  start('CarModelDetail', 'CarModel/CarModelDetail', { CarModelDetailID: String(id) }, account)

it('lists all car models until the user asks for their own, and is searched in the same scope', async () => {
  start('CarModel', 'CarModel/CarModel', { selectDropDownID: '1' })
  const all = { pageNum: 1, pageSize: 20, ptype: 0 }
  expect(await sent('POST carmodel/queryPage')).toEqual(all)
  await tap('搜索')
  // List and search post to the same path, so the numbers 2 to 4 count on through the whole test.
  expect(await sent('POST carmodel/queryPage', 2)).toEqual({ ...all, name: '' })
  back()

  await tap('全部的车型')
  await tap('我负责的车型')
  expect(await sent('POST carmodel/queryPage', 3)).toEqual({ ...all, ptype: 1 })
  await tap('搜索')
  expect(await sent('POST carmodel/queryPage', 4)).toEqual({ ...all, ptype: 1, name: '' })
})

it('shows whose a car model is, and who may delete it', async () => {
  openDetail('car')
  await see('预计月车型产量：1500')
  expect(front().querySelector('[aria-label=更多]')).toBeNull()
  front().querySelector<HTMLElement>('dd button')!.click()
  expect(received('PersonalInformationObj')).toEqual({ operId: 1001, operClass: 'L' })

  openDetail('manager')
  // The answer holds only an id and a name, so the owner's label stands there without a button to
  // a person.
  server.nextCall('carmodel/getDetail', { status: 0, data: { id: 3001, name: '东江A3' } })
  await see('所有人：')
  expect(front().querySelector('dd button')).toBeNull()
  await tap('更多')
  await see('删除')
})

it('is deleted unless an opportunity needs it, and leaves the list', async () => {
  start('CarModel', 'CarModel/CarModel', {}, 'manager')
  const { opportunities, carModels } = server.world
  const used = carModels.find(({ id }) => opportunities.some(({ carId }) => carId === id))!
  const free = carModels.find(({ id }) => opportunities.every(({ carId }) => carId !== id))!
  async function remove(name: string) {
    await tap(name)
    await tap('更多')
    await tap('删除')
    await tap('确定')
  }
  await remove(used.name)
  await see('该车型已有销售机会，不能删除')
  // The refusal leaves the detail open; the next name can only be tapped back in the list.
  back()
  await remove(free.name)
  await onTop('CarModel')
  await see('删除成功')
  await gone(free.name)
})
