// The way through the steps of a new product.
import { camera } from './pictures'
import { front, onTop, see, start, tap, type, type Account } from './screen'

export const pictures = () => front().querySelectorAll('img').length
export async function photograph(name: string, size = 1) {
  camera.picture = new File([new Uint8Array(size)], name)
  await tap('点击拍照')
  await tap('相机')
}

export const list = (account?: Account, keys = {}) =>
  start('ProductManagement', 'Product/ProductManagement', keys, account)

export const texts = { 商品名称: ' 聚丙烯 PP ', 商品牌号: 'PP X1 ', 产地: '宁波' }
const choices = { 商品分类: '改性ABS', 基本计量单位: 'U02千克', 供应商: '上海瑞丰新材料有限公司' }

/** Fills the first step of a creation. */
export async function describeProduct() {
  await tap('新建产品')
  for (const [label, text] of Object.entries(texts)) await type(label, text)
  for (const [label, choice] of Object.entries(choices)) {
    await tap(label)
    await tap(choice)
    await onTop('AddProduct')
  }
}

/** Goes on to the pictures of a product that is complete. */
export async function reachPictures() {
  list()
  await describeProduct()
  await tap('否')
  await tap('下一步')
  await see('点击拍照')
}
