// Reports about days and weeks of work, and what their reviewers, authors and readers hear of them.
import { kinds } from '../../src/records/kinds.ts'
import { workText } from '../../src/records/reportText.ts'
import { contentOf } from '../business/workReports.ts'
import { find } from '../http.ts'
import type { Message, Staff, WorkReport } from '../kept.ts'
import type { World } from '../world.ts'

/** Who writes them, and who gets a copy. */
const authors = [
  { id: 1001, cc: '1002,1004' },
  { id: 1002, cc: '1001' },
  { id: 1003, cc: '' },
  { id: 1004, cc: '' },
  { id: 1101, cc: '1001' },
  { id: 1103, cc: '1002' },
  { id: 1201, cc: '1003' },
]

const days = [
  ['上午电话回访了三家客户，两家确认补货。\n下午整理了报价单。', '拜访新客户，送样板'],
  ['陪同客户试模，低气味牌号通过。\n对方希望月底前到货。', '跟仓库确认库存和交期'],
  ['处理了颜色偏差的投诉，已寄出新的色板。', '电话确认色板是否收到\n准备下周的拜访'],
  ['拜访了技术部，介绍 PA66 GF30。', ''],
]
const weeks = [
  [
    '本周完成两笔订单，新项目进入试模阶段。\n有一家客户付款延迟，已催款。',
    '签订框架协议\n跟进试模结果',
  ],
  ['重点跟进下半年的用量，价格基本谈定。', '拜访三家老客户，确认补货计划'],
]
const opinions = ['已阅，继续保持。', '', '报价请先发我看一下。', '付款的事请尽快落实。']

const hour = 3_600_000
const daysBefore = (time: number, days: number) => {
  const date = new Date(time)
  return date.setDate(date.getDate() - days)
}
/** 0 for a Monday. */
const weekday = (time: number) => (new Date(time).getDay() + 6) % 7

/** The working days before today, and the weeks that are over; `age` 0 is the latest of each. */
function pastPeriods() {
  const today = new Date().setHours(0, 0, 0, 0)
  const monday = daysBefore(today, weekday(today))
  const lastDays = [1, 2, 3, 4, 5, 6, 7, 8]
    .map(distance => daysBefore(today, distance))
    .filter(day => weekday(day) < 5)
  return [
    ...lastDays.map((day, age) => ({ type: '1', age, beginDate: day, endDate: day })),
    ...[0, 1, 2].map(age => {
      const beginDate = daysBefore(monday, (age + 1) * 7)
      return { type: '2', age, beginDate, endDate: daysBefore(beginDate, -7) - 1000 }
    }),
  ]
}

/** Everybody's latest report is a draft, the next one waits for its review, and the others are through. */
function reportOf(
  world: World,
  author: Staff,
  cc: string,
  { age, ...period }: ReturnType<typeof pastPeriods>[number],
): WorkReport {
  const n = author.id + age
  const texts = period.type === '1' ? days : weeks
  const [summary, nextPlan] = texts[n % texts.length].map(workText.textareaTo)
  const ifContainSubor = author.leaderId ? 'N' : 'Y'
  const content = contentOf(world, author, { ...period, ifContainSubor, summary, nextPlan, cc })
  return {
    ...content,
    id: 76_001 + world.workReports.length,
    creator: author.id,
    applyStatus: ['0', '1'][age] ?? '2',
    // The next morning.
    createTime: Math.min(content.endDate + 9 * hour + (author.id % 50) * 97_000, Date.now()),
    reviewOpinion: age > 1 ? opinions[n % opinions.length] : '',
  }
}

/** What members hear of them: what they review, what has become of their own, and what is copied to them. */
function messagesFor(me: Staff, { staff, workReports }: World) {
  const pending: Message[] = []
  const notices: Message[] = []
  for (const { id: resourceId, creator, reviewId, cc, applyStatus, createTime } of workReports) {
    if (applyStatus === '0') continue
    const message = (category: string, from: number, eventDesc: string, time = createTime) => ({
      id: me.id * 1000 + 700 + pending.length + notices.length,
      category,
      creatorName: find(staff, from).name,
      eventDesc,
      time,
      status: true,
      resourceCode: kinds.WorkReport.code,
      resourceId,
    })
    const isReviewed = applyStatus === '2'
    if (reviewId === me.id) {
      const news = message('104', creator, '提交了工作报告，请您批阅')
      pending.push({ ...news, status: isReviewed })
    }
    if (creator === me.id && isReviewed) {
      notices.push(message('207', reviewId!, '批阅了您的工作报告', createTime + hour))
    }
    if (cc.split(',').includes(String(me.id))) {
      notices.push(message('207', creator, '抄送给您一份工作报告'))
    }
  }
  return { pending, notices }
}

export function addWorkReports(world: World) {
  const { inboxes, staff, workReports } = world
  const periods = pastPeriods().toReversed() // each shows the plan of the one before it
  for (const { id, cc } of authors) {
    for (const period of periods) {
      workReports.push(reportOf(world, find(staff, id), cc, period))
    }
  }

  const newestFirst = (one: Message, other: Message) => other.time - one.time
  for (const me of staff) {
    const inbox = inboxes.get(me.id)!
    const { pending, notices } = messagesFor(me, world)
    notices.sort(newestFirst)
    if (notices.length) notices[0].status = false
    inbox.pending = [...inbox.pending, ...pending].sort(newestFirst)
    inbox.notices = [...inbox.notices, ...notices].sort(newestFirst)
  }
}
