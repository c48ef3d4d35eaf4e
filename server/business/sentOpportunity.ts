// An opportunity as its forms send it: its head, its products, or both.
import type { Context } from 'hono'
import { body, type Sent } from '../http.ts'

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
  /** The id of the customer. */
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

export type SentOpportunity = Sent<typeof opportunity>
export type SentOpportunityLine = Sent<typeof item>

export const sentOpportunity = (c: Context) => body(c, opportunity)
