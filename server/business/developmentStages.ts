// How far a customer has been developed: the stages, and what is to be reached in each.
import type { CodeDetailEntry } from '../../src/records/codes.ts'

/** By customer type. */
const stages: Record<string, Record<string, string>> = {
  trader: {
    初步接触: '了解经营品类 建立联系人档案',
    需求确认: '确认月需求量 了解现有货源 确认账期要求',
    报价洽谈: '提交首次报价 价格达成一致',
    首单成交: '签订首份合同 完成首次交付',
  },
  factory: {
    初次拜访: '了解产品和设备 找到决策人',
    材料选型: '收集材料标准 确定推荐牌号',
    送样试模: '寄出样品 完成试模 取得检测报告',
    小批试产: '完成小批订单 确认质量稳定',
    批量供货: '签订年度协议 进入供应商名录',
  },
}

/** A stage belongs to a customer type, an objective to its stage, too. */
interface StageEntry extends CodeDetailEntry {
  cvParm1: string
  /** "0" for a stage, the code of its stage for an objective. */
  cvParm2: string
}

/** No two stages share a code: reports keep theirs when a trader turns out to be a factory. */
const entriesOf = (cvParm1: string, at: number): StageEntry[] =>
  Object.entries(stages[cvParm1]).flatMap(([cvName, objectives], i) => {
    const stage = { cvCode: String(10 * at + i + 1), cvName, cvParm1, cvParm2: '0' }
    const ofStage = objectives.split(' ').map((cvName, n) => {
      return { cvCode: `${stage.cvCode}0${n + 1}`, cvName, cvParm1, cvParm2: stage.cvCode }
    })
    return [stage, ...ofStage]
  })

export const developmentStages = Object.keys(stages).flatMap(entriesOf)

/** The word that names the table of a customer type. */
export const stageTable = (custType: string) => (custType === '0' ? 'trader' : 'factory')

/** The stages of a customer type, in their order. */
export const developmentStagesOf = (custType: string) =>
  developmentStages.filter(
    ({ cvParm1, cvParm2 }) => cvParm1 === stageTable(custType) && cvParm2 === '0',
  )

/** The entries whose codes are joined with ",". */
export const stagesOf = (codes: string) =>
  codes.split(',').flatMap(code => developmentStages.find(({ cvCode }) => cvCode === code) ?? [])
