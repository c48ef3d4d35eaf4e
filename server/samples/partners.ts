// What the customers and the suppliers of the demo have in common.
import type { AuditEntry, PartnerRecord } from '../../src/records/partner.ts'
import type { Partner, PartnerKind, Staff } from '../kept.ts'
import { dayStamp } from '../time.ts'
import type { World } from '../world.ts'
import { keepPicture } from './pictures.ts'
import { districtOf } from './words.ts'

/** How an approval has ended. */
function auditsOf(
  approvalStatus: string,
  auditerName: string,
  createTime: number,
  bizTypeStr: string,
): AuditEntry[] {
  // The decision is dated an hour after creation but never later than now, so a partner created
  // ten minutes ago has no audit in the future.
  const audit = {
    auditerName,
    updateTime: Math.min(createTime + 3_600_000, Date.now()),
    bizTypeStr,
  }
  // The status of the partner and the status of its audit use different codes: '2' becomes audit
  // '0', '3' becomes '2' and '4' becomes '1'. In the pending case updateTime stands after the
  // spread, so that null replaces the computed time.
  switch (approvalStatus) {
    case '2':
      return [{ ...audit, status: '0', statusStr: '待审批', updateTime: null }]
    case '3':
      return [{ ...audit, status: '2', statusStr: '审批不通过', opinion: '请补充营业执照' }]
    case '4':
      return [{ ...audit, status: '1', statusStr: '审批通过' }]
    default:
      return []
  }
}

/** What was handed in for an approval. */
function submission(world: World, approvalStatus: string, createTime: number, bizTypeStr: string) {
  // The result is spread into the partner's fields, so an empty object leaves the approver, audits
  // and credentials out altogether.
  if (approvalStatus === '1') return {}
  // Needs a member with busiFlag in world.staff, so the staff must be added before any partner
  // with another status than '1'.
  const approver = world.staff.find(({ busiFlag }) => busiFlag)!
  const name = '营业执照.jpg'
  // The licence is looked up by name and stored only the first time; later partners refer to the
  // same file id.
  const licence =
    world.files.find(file => file.name === name) ?? keepPicture(world, name, 'licence')
  return {
    approver: approver.id,
    approverName: approver.name,
    audits: auditsOf(approvalStatus, approver.name, createTime, bizTypeStr),
    credentials: String(licence.id),
  }
}

/**
 * owner must have at least one pool, since the first one becomes the partner's poolId unless the
 * caller overrides it.
 */
interface Outline extends Pick<PartnerRecord, 'fullName' | 'approvalStatus' | 'createTime'> {
  town: string
  /** What the partner deals in. */
  business: string
  owner: Staff
  /** What the approval was about. */
  approvalOf: string
}

/** The fields that every partner has, filled in for the one with this number. */
export function partnerFields(world: World, i: number, outline: Outline) {
  // The varied values are computed from i alone, so a given number gets the same ones on each
  // start. With i = 5 the region is '6', the nature 'N06', the capital 3000 and the number of
  // employees 240.
  const { fullName, approvalStatus, createTime, town, business, owner, approvalOf } = outline
  return {
    fullName,
    approvalStatus,
    ...submission(world, approvalStatus, createTime, approvalOf),
    mdmViewSource: i % 3 ? '02' : '01',
    locked: '0',
    poolId: owner.pools[0],
    deptId: owner.deptId,
    ownerId: owner.id,
    ownerName: owner.name,
    creator: owner.id,
    creatorName: owner.name,
    updaterName: owner.name,
    createTime,
    updateTime: createTime,
    region: String((i % 7) + 1),
    nature: `N0${(i % 6) + 1}`,
    payMode: `P0${(i % 7) + 1}`,
    country: 'CN',
    addressCode: districtOf(town).slice(0, 6),
    city: `${town}市`,
    locations: `${town}市工业园区兴业路${((i * 13) % 300) + 1}号`,
    tel: `021-58${700_100 + i * 37}`,
    faxNo: '',
    webSite: `www.example.com/${i + 1}`,
    scope: `${business}的研发、生产和销售`,
    regTime: dayStamp(new Date(2000 + (i % 20), i % 12, (i % 28) + 1).getTime()),
    regCapital: `${((i % 9) + 1) * 500}万元`,
    coveredArea: `${((i % 8) + 1) * 1500}平方米`,
    employees: String(((i % 10) + 1) * 40),
    licenseNo: `91310000${100_000_000 + i * 7_654_321}X`,
    procurementMode: '年度招标',
    deliveryMode: '送货上门',
    payConditionName: '发票日后30天',
    monetaryCurrencyName: '人民币',
    languageName: '中文',
    tolvarenOwnedFlag: '0',
    tolvarenOwnedFlagName: '否',
  } as const
}

/** Gives a partner a second one who looks after it: an editor, or one who only takes part. */
export function addColleague(world: World, kind: PartnerKind, partner: Partner, i: number) {
  // Reads ownerId and poolId from the finished partner, so both must be final before this call.
  // Members without a leader are left out.
  const colleagues = world.staff.filter(
    ({ id, leaderId, pools }) =>
      leaderId && id !== partner.ownerId && pools.includes(partner.poolId),
  )
  if (!colleagues.length) return
  const isEditor = i % 2 === 0
  // An even i takes the first candidate as editor; an odd one goes round the list, so i = 5 with
  // three candidates takes index 2.
  const { id } = colleagues[isEditor ? 0 : i % colleagues.length]
  world.matesOf(kind, partner.id).push({
    league: id,
    level: isEditor ? 2 : 1,
    hasDynamicNoteRight: true,
  })
}
