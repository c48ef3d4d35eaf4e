// What the tab 详细资料 of an opportunity shows.
import { formatDateTime2, FormatNumber } from '@/core/format'
import type { HandOffs } from '@/core/handOff'
import type { DetailSection } from '@/parts/detail/recordDetail'
import { isForCars, type ChanceRecord } from '@/records/chance'
import type { Address } from '@/platform/windows'
import { isLocked, isLost } from './opportunityRights'

/**
 * A missing amount is formatted as 0.
 */
export const chanceTotal = ({ purchaseAmount }: ChanceRecord) =>
  FormatNumber(purchaseAmount ?? 0, 3)

/**
 * Turns the record into sections whose rows hold a label, a value and sometimes an action. Rows
 * for cars or for lost opportunities are written as a condition followed by the row, so a failed
 * condition leaves a falsy entry in its place and the others keep their order. Values are read
 * during the call: a record that changes needs another call to show it.
 */
export function opportunityDetails(
  chance: ChanceRecord,
  lastActivity: number | undefined,
  open: (address: Address, values: HandOffs) => void,
): DetailSection[] {
  const { ownerId, carId, stage, projectCycle } = chance
  const cars = isForCars(chance)
  const lost = isLost(chance)
  // Nothing opens while the rows are built; the window is opened only when the row's run is
  // called, with the owner's id taken from the record at build time.
  const openOwner = () =>
    open('PersonalInformation', { PersonalInformationObj: { operId: ownerId, operClass: '2' } })
  // Attached to its row only when carId is set, so a car model without an id is shown as mere
  // text.
  const openCar = () => open('CarModel/CarModelDetail', { CarModelDetailID: carId })
  // The unit is added only where there is a cycle: 3 gives 3年, while an empty value passes through
  // unchanged instead of leaving 年 alone. The same guard keeps a record without a stage from
  // failing when its rate is read.
  return [
    {
      title: '基础信息',
      rows: [
        ['业务类型', chance.serviceTypeName],
        ['销售机会所有人', chance.ownerName, { run: openOwner }],
        cars && ['车型', chance.carName, Boolean(carId) && { run: openCar }],
        cars && ['量产时间', chance.massProdTime],
        cars && ['预计月车型产量', chance.monthlyOutput],
        cars && ['项目周期（年）', projectCycle && `${projectCycle}年`],
        cars && ['产地', chance.placeOrigin],
        ['客户名称', chance.fullName],
        cars && ['主机厂', chance.machineFactoryName],
        ['总金额（元）', chanceTotal(chance)],
        cars && ['项目类别', chance.projectTypeName],
        cars && ['零件', chance.component],
        cars && ['零件单车重量（KG）', chance.compWeight],
        cars && ['标准', chance.standard],
        cars && ['对手名称和对手牌号', chance.opponentName],
        lost && ['输单阶段', chance.closeStage],
        ['赢率', stage && `${stage.rate ?? ''}%`],
        lost && ['输单原因', chance.closeReson],
        lost && ['输单描述', chance.closeDesc],
      ],
    },
    {
      title: '其他信息',
      rows: [
        ['阶段更新时间', chance.stageUpdTime],
        ['最新活动记录时间', formatDateTime2(lastActivity)],
        ['创建日期', chance.createTime],
        ['创建人', chance.creatorName],
        ['最新修改日', chance.updateTime],
        ['最新修改人', chance.updaterName],
        cars && ['价格表名称', chance.priceName],
        ['备注', chance.memo],
      ],
    },
    {
      title: '数据权限',
      rows: [
        ['所属部门', chance.deptName],
        ['锁定状态', isLocked(chance) ? '锁定' : '未锁定'],
      ],
    },
  ]
}
