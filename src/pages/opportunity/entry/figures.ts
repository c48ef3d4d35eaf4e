// Prices, quantities and weights while they are typed.
import { watch, type Ref } from 'vue'
import { rules } from '@/core/format'
import { usePage } from '@/core/page'

export interface Figure<Field extends string = string> {
  field: Field
  name: string
  decimals: 3 | 4
}

const most = 1_000_000
export const isTooLarge = (value: unknown) => Number(value) > most
export const tooLarge = ({ name }: Figure) => `${name}输入过大，请重新输入！`

const forms = { 3: rules.decimal3, 4: rules.decimal4 }
/** What nobody has typed is a number. It may have more decimals: a price for a kilogram comes from that for a ton. */
export const isTooLong = (value: unknown, { decimals }: Figure) =>
  typeof value === 'string' && Boolean(Number(value)) && !forms[decimals].test(value.trim())
export const tooLong = ({ name, decimals }: Figure) => `${name}最多保留${decimals}位小数！`

/** Takes no more decimals than a figure has, and says so. */
export function useDecimals<Field extends string>(
  model: Ref<{ [Name in Field]?: number | string }>,
  figures: Figure<Field>[],
) {
  const { noticeMsg } = usePage()
  for (const figure of figures) {
    const tooMany = new RegExp(`(\\.\\d{${figure.decimals}})\\d+`)
    watch(
      () => model.value[figure.field],
      (typed, former) => {
        if (typeof typed !== 'string' || !tooMany.test(typed)) return
        // One more digit isn't taken, wherever it was typed; what was pasted loses its last ones.
        const isOneMore = typed.length === String(former).length + 1
        model.value[figure.field] = isOneMore ? former : typed.replace(tooMany, '$1')
        noticeMsg.ShowPromptMsg(tooLong(figure))
      },
      { flush: 'post' }, // a field that has not been drawn yet would keep what was typed
    )
  }
}
