// The steps of a creation, shown by those of a product.
import { expect, test, vi } from 'vitest'
import { received } from '@/core/handOff'
import { describeProduct, photograph, pictures, reachPictures } from './newProduct'
import { back, onTop, see, sent, server, tap, type, windows } from './screen'

// vi.mock is hoisted above the imports, so the factories load ./pictures by a dynamic import
// instead of using a binding of this file.
vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

test('a new product that was left while it was saved comes back as a whole when that fails', async () => {
  await reachPictures()
  // The loss comes after 100 ms, which leaves time to go back twice while the save is still
  // pending.
  server.nextCall('product/create', { drop: true, delay: 100 })
  await tap('保存')
  await sent('POST product/create')
  back()
  back()
  // Both steps have closed before the failure is known; it then has to bring back the pair, with
  // Upload above AddProduct.
  expect(windows()).toEqual(['ProductManagement'])
  await onTop('Upload')
  expect(windows()).toEqual(['ProductManagement', 'AddProduct', 'Upload'])
  await tap('保存')
  await onTop('ProductManagement')
  await see('PP X1')
})

test('whoever goes back while their product is saved creates no second one', async () => {
  await reachPictures()
  server.nextCall('product/create', { delay: 300 })
  await tap('保存')
  back()
  await tap('下一步')
  // The second 下一步 meets the pending save and is answered with this message instead of another
  // upload step.
  await see('正在提交中，请稍候！')
  await onTop('ProductManagement')
  await sent('POST product/create')
  expect(windows()).toEqual(['ProductManagement'])
})

test('a picture that is on its way belongs to the product, whatever step the user goes to', async () => {
  await reachPictures()
  server.nextCall('Attach/createByApp', { delay: 300 })
  await photograph('a.png')
  back()
  await tap('下一步')
  await see('点击拍照')
  await tap('保存')
  await onTop('ProductManagement')
  // The save was tapped without waiting for the upload, so the one URL shows that the request was
  // held until the picture had arrived.
  expect((await sent('POST product/create')).imgUrls).toHaveLength(1)
})

test('a picture can be removed while another one is on its way', async () => {
  await reachPictures()
  await photograph('a.png')
  await expect.poll(pictures).toBe(1)
  // a.png already counts and b.png needs a second, so the count can fall to 0 before the new
  // picture adds to it.
  server.nextCall('Attach/createByApp', { delay: 1000 })
  await photograph('b.png')
  await tap('删除图片1')
  await tap('确定')
  await expect.poll(pictures).toBe(0)
})

test('a product that comes back while the next one is written stays itself', async () => {
  await reachPictures()
  server.nextCall('product/create', { drop: true, delay: 3000 })
  await tap('保存')
  await sent('POST product/create')
  back()
  back()
  await describeProduct()
  await type('商品牌号', 'PP X2')
  await tap('否')
  await tap('下一步')
  await see('点击拍照')
  // The list plus two steps for each of the two products, the returned one on top.
  await expect.poll(windows).toHaveLength(5)

  back()
  await tap('下一步')
  await see('点击拍照')
  await tap('保存')
  await expect.poll(windows).toEqual(['ProductManagement', 'AddProduct', 'Upload'])
  expect((await sent('POST product/create', 2)).mark).toBe('PP X1')
  // PP X1 has taken its two windows with it, so this 保存 belongs to PP X2, which waited underneath.
  await tap('保存')
  await onTop('ProductManagement')
  expect((await sent('POST product/create', 3)).mark).toBe('PP X2')
})

test('what was corrected while a product was saved counts when that fails', async () => {
  await reachPictures()
  server.nextCall('product/create', { status: 1, message: '商品牌号已停用', delay: 200 })
  await tap('保存')
  back()
  // Corrected within the 200 ms before the refusal: the product must not fall back to the mark
  // that was sent.
  await type('商品牌号', 'PP X2')
  await see('商品牌号已停用')
  expect(windows()).toEqual(['ProductManagement', 'AddProduct'])
  await tap('下一步')
  await see('点击拍照')
  await tap('保存')
  await onTop('ProductManagement')
  expect((await sent('POST product/create', 2)).mark).toBe('PP X2')
})

// The third column is a function because the pictures can be read only after the save, from the
// stored product or from what is handed to the approver choice.
test.each([
  ['保存', 'ProductManagement', () => server.world.products[0].imgUrls],
  ['保存并提交', 'ApproverChoose', () => received('addProductMsg').imgUrls],
])('a product waits for the picture that is being removed before %s', async (button, next, of) => {
  await reachPictures()
  await photograph('a.png')
  await expect.poll(pictures).toBe(1)
  // The removal takes 200 ms, so a save that did not wait would still carry a.png.
  server.nextCall('Attach/Del', { delay: 200 })
  await tap('删除图片1')
  await tap('确定')
  await tap(button)
  await onTop(next)
  expect(of()).toEqual([])
})

test('after a lost answer the list shows whether the change has arrived', async () => {
  await reachPictures()
  // Just the answer is lost: the server has stored the product, which is why the list can show PP
  // X1 at the end.
  server.nextCall('product/create', { drop: 'answer' })
  await tap('保存')
  await see('网络不给力，请稍后重试！')
  back()
  back()
  await tap('确定')
  await onTop('ProductManagement')
  await see('PP X1')
})
