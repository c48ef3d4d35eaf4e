/*
 * Fills the world's list of visit reports with samples. The visits come from the customer notes of
 * record type 3, a few of them moved to today, and from invented ones for the customers of staff
 * without a leader. The length of the list gives each report its id and picks its texts, stage and
 * colleagues. Staff, customers, contacts and notes must be in the world beforehand. The order of
 * the visits matters: a member's first becomes the draft, the second waits for review and the rest
 * are through.
 */
import { visitText } from '../../src/records/reportText.ts'
import type { AssistingVisitor } from '../../src/records/visitReport.ts'
import { developmentStages, developmentStagesOf } from '../business/developmentStages.ts'
import { reviewerFor } from '../business/reports.ts'
import { find } from '../http.ts'
import type { Customer, Note, Staff, VisitReport } from '../kept.ts'
import { dayStamp, daysAgo, dayText } from '../time.ts'
import type { World } from '../world.ts'

/**
 * Three lines each in content and followUp, since textsOf sets them under three headings by
 * position.
 */
const visits = [
  {
    content: [
      '确认下半年保险杠用料',
      '希望低气味牌号提供完整检测报告',
      'PP T20 意向 20 吨，8900 元',
    ],
    followUp: ['一周内补齐检测报告', '签订季度框架协议', '请技术部协助试模'],
    summary: '对方采购和技术都在场，气氛不错。',
  },
  {
    content: ['回访上一批的颜色偏差', '要求每批附色板', '补货 5 吨，价格不变'],
    followUp: ['质检部三天内答复', '以后每批留样', '需要质检部配合'],
    summary: '已当面道歉，客户接受处理方案。\n下次带上新的色板。',
  },
  {
    content: ['介绍新牌号 PA66 GF30', '现有供应商交期不稳定', '暂无成交'],
    followUp: ['寄出两包样板', '争取进入供应商名录', '暂不需要'],
    summary: '下周电话确认样板是否收到。',
  },
]
const suppliers = [
  { supplier: '华东塑料贸易公司', goods: '聚丙烯 PP', weight: '60' },
  { supplier: '南方新材料厂', goods: 'ABS 阻燃级', weight: '约 25' },
]
const opinions = ['已阅，报价请在周五前给我看。', '很好，样板的事抓紧。', '请把技术部一起带上。']

/**
 * Heading and line are paired by index. A list with fewer lines than headings would put the word
 * undefined into the text.
 */
const headed = (headings: string[], lines: string[]) =>
  visitText.textareaTo(headings.map((heading, i) => `${heading}：${lines[i]}`).join('\n'))

/** What a customer's development has come to, if it isn't through. */
function stageOf({ developState, custType }: Customer, i: number) {
  if (developState !== 0) return { developStage: '', missionObjectives: '' }
  // Steps through the first four stages of the customer's type, so report 6 takes index 2. A type
  // needs at least four, or reading cvCode fails for some reports.
  const developStage = developmentStagesOf(custType)[i % 4].cvCode
  const objectives = developmentStages.filter(({ cvParm2 }) => cvParm2 === developStage)
  // An even report has reached the first objective of its stage, an odd one the first two, or
  // fewer if the stage has no more.
  const reached = objectives.slice(0, 1 + (i % 2)).map(({ cvCode }) => cvCode)
  return { developStage, missionObjectives: reached.join(',') }
}

/** What was written about a visit. */
function textsOf(i: number) {
  const { content, followUp, summary } = visits[i % visits.length]
  return {
    visitingContent: headed(
      ['洽谈事项', '意见反馈（对供应商、产品、及服务要求）', '成交情况（商品、数量、单价）'],
      content,
    ),
    followUp: headed(
      ['跟踪处理（洽谈所反馈的问题）', '合作举措、计划', '跨部门合作及支持'],
      followUp,
    ),
    summary: visitText.textareaTo(summary),
    demand: '',
    evaluation: '',
    oaVisitDetailList: suppliers.slice(0, 1 + (i % 2)).map(({ supplier, goods, weight }) => ({
      supplier,
      goods: visitText.textareaTo(goods),
      weight: visitText.textareaTo(weight),
      priceTrend: '',
      cooperationAdv: '',
    })),
  }
}

const asVisitor = ({ id, name, deptId, idPath }: Staff): AssistingVisitor => ({
  memberId: id,
  realName: name,
  deptId,
  deptPath: idPath,
})

/**
 * What a report needs of a note, so that visits without a note can be made up in the same shape.
 */
type Visit = Pick<Note, 'of' | 'creator' | 'createTime' | 'locationAddress'>

/** Leaders have visited their customers, too, but recorded little of it. */
const visitsOfLeaders = ({ customers, staff }: World): Visit[] =>
  staff
    .filter(({ leaderId, busiFlag }) => !leaderId && !busiFlag)
    .flatMap(({ id }) =>
      customers
        .filter(({ ownerId }) => ownerId === id)
        .map((customer, i) => ({
          of: customer.id,
          creator: id,
          createTime: Math.max(daysAgo(i + 1), customer.createTime),
          locationAddress: '',
        })),
    )

/** The salespeople of the demo accounts have been to a customer of each kind only today: the last one in the list. */
function withVisitsOfToday({ customers }: World, visits: Visit[]) {
  // Keys look like 1001,0,2. A later visit with the same key replaces the earlier one, which is
  // how the last in the list wins.
  const ofToday = new Map<string, Visit>()
  for (const visit of visits) {
    const { pooled, developState, custType } = find(customers, visit.of)
    const isOfDemo = visit.creator === 1001 || visit.creator === 1002
    if (isOfDemo && !pooled) ofToday.set([visit.creator, developState, custType].join(), visit)
  }
  // Membership goes by object identity, so these must be the very objects that are mapped below.
  const moved = new Set(ofToday.values())
  // Moved visits are copied, as the originals are the world's notes and keep their own time.
  return visits.map(visit =>
    moved.has(visit) ? { ...visit, createTime: Date.now(), locationAddress: '' } : visit,
  )
}

/** A report for every visit. The latest of each member is a draft, the next one waits for its review. */
export function addVisitReports(world: World) {
  const { contacts, customers, notes, staff, visitReports } = world
  const written = new Map<number, number>()
  const colleagues = staff.slice(0, 8)

  function reportOf({ of, creator, createTime, locationAddress }: Visit): VisitReport {
    // Taken before the push, so a report must be in the list before the next is made, or two would
    // share an id.
    const i = visitReports.length
    const n = written.get(creator) ?? 0
    written.set(creator, n + 1)
    const states = n === 0 ? '0' : n === 1 ? '1' : '3'
    const isSubmitted = states !== '0'

    const customer = find(customers, of)
    const contact = contacts.find(({ customerId }) => customerId === of)
    const reviewer = reviewerFor(world, find(staff, creator))!
    const others = colleagues.filter(({ id }) => id !== creator && id !== reviewer.id)
    // Three neighbours, wrapping at the end: with six others, report 5 gets indexes 5, 0 and 1.
    // They are different people as long as three are left.
    const [fellow, assistant, reader] = [0, 1, 2].map(k => others[(i + k) % others.length])
    // An hour after the visit, but not later than now, which matters for the visits moved to
    // today.
    const submitTime = Math.min(createTime + 3_600_000, Date.now())
    return {
      id: 75_001 + i,
      creator,
      states,
      visitDate: dayStamp(dayText(createTime)),
      customId: of,
      addr: `${customer.city}工业园区兴业路${(i % 40) + 1}号`,
      respondents: contact?.name ?? '周经理',
      contact: contact?.name ?? '周经理',
      tel: contact?.mobile ?? '13800001234',
      fellowWorkers: i % 2 ? String(fellow.id) : '',
      assistingVisitors: i % 3 ? [] : [asVisitor(assistant)],
      cc: String(reader.id),
      ...textsOf(i),
      ...stageOf(customer, i),
      reviewId: isSubmitted ? reviewer.id : null,
      reviewOpinion: states === '3' ? opinions[i % opinions.length] : '',
      visitingRecord: isSubmitted ? locationAddress : '',
      submitTime: isSubmitted ? submitTime : null,
      updateTime: submitTime,
    }
  }

  const recorded = notes.filter(({ kind, recordType }) => kind === 'Customer' && recordType === 3)
  const visits = [...withVisitsOfToday(world, recorded), ...visitsOfLeaders(world)]
  for (const visit of visits) visitReports.push(reportOf(visit))
}
