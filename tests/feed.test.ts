import { describe, expect, test, vi } from 'vitest'
import { back, front, gone, onTop, see, sent, server, start, tap, type, windows } from './screen'

vi.mock('@/platform/camera', () => import('./pictures'))
vi.mock('@/platform/transfers', () => import('./pictures'))

const create = 'DynamicNote/Create'
const typed = () => front().querySelector<HTMLInputElement>('[placeholder=快速记录]')!.value
const texts = () => [...front().querySelectorAll('.said')].map(text => text.textContent)
const pictures = () => front().querySelectorAll('article img').length

/** Opens the feed of a customer from the list. */
async function read() {
  start('CustomerList', 'Customer/CustomerList')
  const customer = server.world.customers.find(({ id }) => id === 2001)!
  await tap(customer.fullName)
  await see('新建了订单')
}
async function note(text: string) {
  await type('快速记录', text)
  await tap('发送')
}

describe('a quick note', () => {
  test('is posted once, whatever is typed and looked at meanwhile', async () => {
    await read()
    server.nextCall(create, { delay: 300 })
    await note('报价已发')
    await type('快速记录', '样板已寄')
    await tap('发送') // the first one is still on its way
    await tap('详细资料')
    await see('发布成功！')
    await tap('动态')
    await see('报价已发')
    expect(typed()).toBe('样板已寄')
    await new Promise(done => setTimeout(done, 300)) // the tap is no part of a double one
    await tap('发送')
    await see('样板已寄')
    expect((await sent(`POST ${create}`, 2)).operContent).toBe('样板已寄')
  })

  test.each([
    ['lost', { drop: true, delay: 100 }, '网络不给力，请稍后重试！'],
    ['refused', { status: 1, message: '服务器繁忙', delay: 100 }, '服务器繁忙'],
  ])(
    'that is %s comes back to its field, also when nobody looks at it',
    async (_, trouble, word) => {
      await read()
      server.nextCall(create, trouble)
      await note('报价已发，')
      await type('快速记录', '样板已寄')
      await tap('详细资料')
      back()
      expect(windows()).toEqual(['CustomerList'])
      await onTop('CustomerDetail')
      await see(word)
      await tap('动态')
      expect(typed()).toBe('报价已发，样板已寄')
    },
  )

  test('whose answer alone was lost is not offered for a second post', async () => {
    await read()
    server.nextCall(create, { drop: 'answer' })
    await note('报价已发')
    await see('网络不给力，请稍后重试！')
    await expect.poll(texts).toContain('报价已发')
    await expect.poll(typed).toBe('')
  })
})

describe('a photo of a feed', () => {
  async function photograph() {
    await tap('发送图片')
    await tap('相机')
  }

  test.each([
    ['its upload is lost', 'Attach/createByApp', { drop: true }, '上传失败', 2],
    [
      'its upload is refused',
      'Attach/createByApp',
      { status: 1, message: '空间不足' },
      '空间不足',
      2,
    ],
    ['its record is lost', create, { drop: true }, '网络不给力，请稍后重试！', 1],
    ['its record is refused', create, { status: 1, message: '服务器繁忙' }, '服务器繁忙', 1],
    [
      'the answer to its record is lost',
      create,
      { drop: 'answer' as const },
      '网络不给力，请稍后重试！',
      1,
    ],
  ])('gets a second try when %s', async (_, path, trouble, word, uploads) => {
    await read()
    const before = pictures()
    server.nextCall(path, trouble)
    await photograph()
    await see(word)
    await see('是否重新上传？')
    await tap('确定')
    await expect.poll(pictures).toBe(before + 1)
    await gone('是否重新上传？')
    await sent('POST Attach/createByApp/A/0', uploads)
  })

  test('brings its feed back when it fails after the user has left', async () => {
    await read()
    const before = pictures()
    server.nextCall('Attach/createByApp', { delay: 100 })
    server.nextCall(create, { drop: true })
    await photograph()
    back()
    expect(windows()).toEqual(['CustomerList'])
    await see('是否重新上传？')
    await tap('确定')
    await expect.poll(pictures).toBe(before + 1)
  })
})
