// How much car material an opportunity needs: the weight of its part in all cars of a month.
import type { ChanceItem, ChanceRecord } from './chance.ts'
import { amountOf } from './money.ts'
import { quantityIn } from './units.ts'

/** Tons a month. */
export const neededTons = ({
  compWeight,
  monthlyOutput,
}: Pick<ChanceRecord, 'compWeight' | 'monthlyOutput'>) =>
  amountOf(compWeight, Number(monthlyOutput ?? 0) / 1000, 4)

type Unit = Pick<ChanceItem, 'productUnitCode' | 'units'>
type Quantity = Unit & Pick<ChanceItem, 'quantity'>

/** What so many tons of a product are in its own unit. */
export function inUnit({ productUnitCode, units }: Unit, tons: number) {
  const unit = units?.find(({ code }) => code === productUnitCode) // a record may lack them
  return quantityIn(unit?.name ?? '', tons, '公吨')
}

/** A quantity follows the weight and the car model until somebody types another one. What has been typed is a text. */
export function followNeed(lines: Quantity[], before: number, tons: number) {
  for (const line of lines) {
    if (line.quantity === inUnit(line, before)) line.quantity = inUnit(line, tons)
  }
}

/** Car material is sold by one product, and the others stand beside it: where that one has gone, the next takes the need. */
export function takeNeed(lines: Quantity[], tons: number) {
  const [first] = lines
  const isSold = lines.some(({ quantity }) => Number(quantity))
  if (first && !isSold) first.quantity = inUnit(first, tons)
}
