// An opportunity as its forms send it: its head, its products, or both.
import type { Context } from 'hono'
import type { CarFields, StoredChanceItem } from '../../src/records/chance.ts'
import { body } from '../http.ts'

export interface SentOpportunity extends CarFields {
  id: number
  /** The id of the customer. */
  enpId: number
  serviceTypeCode: number
  deptId: number
  memo: string
  chanceitems: (StoredChanceItem & { chanceId: number })[]
}

/** What has been typed is a text. */
const item = {
  id: Number,
  chanceId: Number,
  productId: Number,
  productName: String,
  addressCode: String,
  locations: String,
  costPrice: Number,
  salePrice: String,
  quantity: String,
  productUnitCode: String,
  units: [{ code: String, name: String }],
  desc: String,
  memo: String,
}

const opportunity = {
  id: Number,
  enpId: Number,
  serviceTypeCode: Number,
  priceId: Number,
  deptId: Number,
  memo: String,
  carId: Number,
  machineFactory: String,
  projectType: String,
  component: String,
  compWeight: String,
  standard: String,
  opponentName: String,
  chanceitems: [item],
}

export const sentOpportunity = async (c: Context) =>
  (await body(c, opportunity)) as Partial<SentOpportunity>
