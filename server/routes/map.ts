// The map service of the demo. Wherever one looks there is a town of regular streets, with a place at each corner.
import type { Context } from 'hono'
import { foundBy } from '../../src/records/search.ts'
import type { Routes } from '../http.ts'
import { firms } from '../samples/words.ts'

interface Point {
  longitude: number
  latitude: number
}

/**
 * Each entry is the centre of a town. The nearest one lends its names to a corner, and the first
 * is where a request without coordinates looks.
 */
const towns = [
  { longitude: 121.5, latitude: 31.2, state: '上海市', city: '上海市', district: '浦东新区' },
  { longitude: 120.7, latitude: 31.3, state: '江苏省', city: '苏州市', district: '工业园区' },
  { longitude: 121.8, latitude: 29.9, state: '浙江省', city: '宁波市', district: '北仑区' },
  { longitude: 113.8, latitude: 23.0, state: '广东省', city: '东莞市', district: '松山湖' },
  { longitude: 117.2, latitude: 39.1, state: '天津市', city: '天津市', district: '滨海新区' },
  { longitude: 104.1, latitude: 30.6, state: '四川省', city: '成都市', district: '龙泉驿区' },
]
const buildings = ['大厦', '工业园', '咖啡馆', '物流中心', '酒店', '科技园', '便利店', '停车场']
const streets = ['金桥路', '星湖街', '创业路', '人民路', '科苑路', '港口大道', '学院路']

/** Between two corners, in degrees. */
const block = 0.0008
/**
 * The index wraps around the list, so any whole number finds an entry. `Math.abs` is needed
 * because the remainder of a negative number is negative: -9 in a list of 8 gives entry 1.
 */
const entry = <Value>(list: Value[], at: number) => list[Math.abs(at) % list.length]

/**
 * A degree of longitude gets shorter away from the equator, so it is scaled by the cosine of the
 * latitude. At 31.2 degrees that is about 0.855, which makes some 95 kilometres instead of 111.
 * This treats the ground as flat, which is good enough for a sorting by nearness.
 */
function distance(one: Point, other: Point) {
  const width = Math.cos((one.latitude * Math.PI) / 180)
  const across = (one.longitude - other.longitude) * width
  return Math.hypot(across, one.latitude - other.latitude) * 111 // kilometres in a degree
}
/**
 * All places come back, the nearest first. The sorting works on a new array, so `towns` keeps its
 * order and its first entry stays the default.
 */
function nearestTo<Place extends Point>(point: Point, places: Place[]) {
  const measured = places.map(place => ({ place, far: distance(point, place) }))
  return measured.sort((one, other) => one.far - other.far).map(({ place }) => place)
}

/**
 * Everything about a corner follows from its column, row and town, so the same spot has the same
 * name in each request without being stored. Column 151875 lies at longitude 121.5 and has house
 * number 276. Rounding to four digits removes the noise of the multiplication and loses nothing,
 * as a block has four digits itself.
 */
const cornerAt = (column: number, row: number, town: (typeof towns)[number]) => ({
  ...town,
  longitude: Number((column * block).toFixed(4)),
  latitude: Number((row * block).toFixed(4)),
  name: entry(firms, column + 3 * row) + entry(buildings, 5 * column + row),
  street: entry(streets, row),
  housenumber: `${(Math.abs(column) % 400) + 1}号`,
  country: '中国',
})
type Corner = ReturnType<typeof cornerAt>

/** The corners around a point, as far as somebody would walk. */
function cornersAround(point: Point) {
  // The point is moved to the closest corner of the grid: longitude 121.5 gives column 151875 and
  // latitude 31.2 gives row 39000.
  const [column, row] = [point.longitude, point.latitude].map(degrees =>
    Math.round(degrees / block),
  )
  const [town] = nearestTo(point, towns)
  // The steps run from -20 to 20 both ways, which makes 41 × 41 = 1681 corners. To the north and
  // south they reach 0.016 degrees, or about 1.8 kilometres.
  const steps = Array.from({ length: 41 }, (_, i) => i - 20)
  const corners = steps.flatMap(right => steps.map(up => cornerAt(column + right, row + up, town)))
  return nearestTo(point, corners)
}

/**
 * GeoJSON wants the longitude before the latitude; the other way round, the places would land
 * elsewhere.
 */
const asFeature = ({ longitude, latitude, ...properties }: Corner) => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates: [longitude, latitude] },
  properties,
})
const addressOf = ({ state, city, district, street, housenumber }: Corner) =>
  [state, city, district, street, housenumber].join('')

function answer(c: Context, corners: Corner[]) {
  // Without a limit only one place is sent. The corners must already be in order, since the first
  // ones are kept.
  const most = Number(c.req.query('limit') ?? 1)
  return c.json({ type: 'FeatureCollection', features: corners.slice(0, most).map(asFeature) })
}

/** Where a request looks; the first town unless it says so. */
const pointOf = (c: Context): Point => ({
  longitude: Number(c.req.query('lon') ?? towns[0].longitude),
  latitude: Number(c.req.query('lat') ?? towns[0].latitude),
})

const tile = (
  hasPark: boolean,
) => `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256">
<path fill="#f2efe9" d="M0 0h256v256H0z"/>
<path fill="${hasPark ? '#cfe5c0' : '#e6e1d8'}" d="M22 22h84v84H22z"/>
<path fill="#e6e1d8" d="M150 22h84v40h-84zM22 150h40v84H22zM150 150h84v84h-84z"/>
<path stroke="#fff" stroke-width="14" d="M128 0v256M0 128h256"/>
<path stroke="#fff" stroke-width="24" d="M0 0h256M0 0v256M256 0v256M0 256h256"/>
</svg>`

export const mapRoutes: Routes = api => {
  api.get('/map/reverse', c => {
    const point = pointOf(c)
    // The radius is in kilometres, as `distance` is. A large one finds no more than the corners
    // that `cornersAround` offers.
    const radius = Number(c.req.query('radius') ?? 1)
    return answer(
      c,
      cornersAround(point).filter(corner => distance(point, corner) <= radius),
    )
  })

  // What is near comes first, then what lies in the other towns.
  api.get('/map/api', c => {
    const isFound = foundBy(c.req.query('q'))
    const point = pointOf(c)
    // The point and the six towns give seven areas, searched in the order of their distance.
    const corners = [point, ...nearestTo(point, towns)].flatMap(cornersAround)
    // The areas overlap when the point lies near a town, so corners are kept by their coordinates.
    // A repeated key keeps its first position in a map, which preserves the order of nearness.
    const places = new Map(
      corners.map(corner => [`${corner.longitude} ${corner.latitude}`, corner]),
    )
    return answer(
      c,
      [...places.values()].filter(corner => isFound(corner.name, addressOf(corner))),
    )
  })

  api.get('/map/tiles/:zoom/:column/:row', c => {
    const { column, row } = c.req.param()
    // `parseInt` stops at the first character that is no digit, so an ending such as '1.png' does
    // no harm. One tile in five has a park: column 3 and row 1 give 5, and so a park.
    const hasPark = (parseInt(column) + 2 * parseInt(row)) % 5 === 0
    return c.body(tile(hasPark), 200, { 'Content-Type': 'image/svg+xml' })
  })
}
