import { shallowRef } from 'vue'

/** Region names by code; they arrive with the first text that needs them. */
const names = shallowRef<Record<string, string>>()
let asked = false

function load() {
  if (asked) return
  asked = true
  import('@vant/area-data').then(
    ({ areaList }) => {
      names.value = { ...areaList.province_list, ...areaList.city_list, ...areaList.county_list }
    },
    () => {
      asked = false
    },
  )
}

interface Address {
  addressCode?: string | null
  locations?: string | null
}
/** An address as it is read: the region and the street. */
export const addressText = (address?: Address | null) =>
  cityToStr(address?.addressCode) + (address?.locations ?? '')

/** The names of a comma list of region codes, each followed by a blank. A text that shows them is drawn again once they are there. */
export function cityToStr(codes?: string | null) {
  if (!codes) return ''
  load()
  return codes
    .split(',')
    .map(code => names.value?.[code.trim()])
    .filter(Boolean)
    .map(name => `${name} `)
    .join('')
}
