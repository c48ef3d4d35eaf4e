// @vitest-environment node
// A day that was picked on one phone is the same day on another one, however far apart they and the server are.
import { afterEach, expect, test, vi } from 'vitest'
import { formatDateTime, formatTimeStamp } from '../../src/core/format'
import { dayBegunAt, dayEndedAt } from '../../src/records/days'
import { ask, server, startServer } from './ask'

// The time zone is set through the environment of the whole process, so it has to be put back or
// later tests would run in the last zone.
afterEach(() => vi.unstubAllEnvs())

const zones = ['Pacific/Honolulu', 'America/New_York', 'UTC', 'Asia/Bangkok', 'Pacific/Auckland']

test.each(zones)('a stamp tells the day that it begins or ends in %s', zone => {
  vi.stubEnv('TZ', zone)
  // The stamps are made in the phone's zone and read in Shanghai. Midnight of 24 December in
  // Auckland is 19:00 on the 23rd there, and the end of that day in Honolulu is 17:59:59 on the
  // 25th; both must still tell the 24th.
  const times = [new Date(2026, 11, 24), new Date(2026, 11, 24, 23, 59, 59)].map(Number)
  vi.stubEnv('TZ', 'Asia/Shanghai')
  expect([dayBegunAt(times[0]), dayEndedAt(times[1])]).toEqual(['2026-12-24', '2026-12-24'])
})

test.each(zones)('days that were picked in %s are read in all zones', async zone => {
  // The midnight stamp has to be made before the zone changes, as it stands for the phone, while
  // the server starts in Shanghai.
  vi.stubEnv('TZ', zone)
  const midnight = formatTimeStamp('2026-12-01')
  vi.stubEnv('TZ', 'Asia/Shanghai')
  startServer()
  const { customers, orders, visitReports } = server.world
  const order = orders.find(({ id }) => id === 52_002)!
  await ask('car', 'POST visit/create', { isSubmit: 0, visitDate: '2026-12-01' })
  await ask('car', 'PUT customer/modify', { id: 2001, regTime: midnight })
  const form = { ...order, salesForm: order, deliveryTime: midnight }
  await ask('engineering', 'PUT engineerOrder/update', form)
  // One day was sent as text and two as stamps; each must read the same in every zone of the list.
  const picked = [visitReports.at(-1)!.visitDate, customers[0].regTime, order.deliveryTime]
  for (const reader of zones) {
    vi.stubEnv('TZ', reader)
    const days = picked.map(time => formatDateTime(time, true))
    expect(days, reader).toEqual(['2026-12-01', '2026-12-01', '2026-12-01'])
  }
})

test.each(zones)('the days of the schedule are those of a phone in %s', async zone => {
  vi.stubEnv('TZ', zone)
  // Months count from 0, so 4 is May. These times are computed before the switch to Shanghai:
  // 23:00 on 6 May in Honolulu is 17:00 on the 7th there, yet the answer must name the 5th and
  // 6th.
  const at = (...time: [number, number?, number?]) => new Date(2031, 4, ...time).getTime()
  const month = { beginTime: at(1), endTime: at(31, 23, 59) }
  const entry = { title: '评审', beginTime: at(5, 22), endTime: at(6, 23) }
  vi.stubEnv('TZ', 'Asia/Shanghai')
  startServer()
  expect(await ask('car', 'POST schedule/create', entry)).toMatchObject({ status: 0 })
  const { data } = await ask<object>('car', 'POST schedule/app/getDataDays', month)
  expect(Object.keys(data)).toEqual(['2031-05-05', '2031-05-06'])
})
