// The stages of the business lines, and the chance of winning that each stands for.
import { serviceType, type ChanceStage } from '../../src/records/chance.ts'
import type { Opportunity } from '../kept.ts'

/** By service type: each stage, and the steps that make it up. */
const stageNames: Record<number, Record<string, string>> = {
  1: { 项目立项: '', 材料认可: '', 试模验证: '', 小批试产: '', 批量供货: '' },
  2: {
    客户接触: '首次拜访 建立档案',
    需求确认: '确认用量 确认性能要求',
    报价送样: '提交报价 寄出样品 样品确认',
    商务谈判: '价格达成一致 账期确认',
    签约供货: '合同签订 首批交付',
  },
  3: {
    需求分析: '收集图纸 明确指标',
    方案设计: '材料方案 成本测算',
    配方确认: '配方评审',
    样品开发: '制备小样 物性检测',
    客户试用: '客户试模 性能验收',
    价格谈判: '提交报价 价格达成一致',
    定点供货: '合同签订 首批交付',
  },
}
const carRates = [10, 30, 60, 90, 100]

/** The steps of a stage lead evenly from the chance before it to its own. */
const stepsOf = (text: string, from: number, to: number) =>
  text.split(' ').flatMap((name, i, { length }) => {
    const rate = Math.round(from + ((to - from) * (i + 1)) / length)
    return name ? { code: i + 1, name, rate, stageStatus: 0 } : []
  })

/** The stages of a service type, with nothing done yet. */
export function stagesOf(type: number): ChanceStage[] {
  const { rates = carRates } = serviceType(type)
  return Object.entries(stageNames[type]).map(([name, steps], i) => ({
    code: i + 1,
    name,
    rate: rates[i],
    subChanceStages: stepsOf(steps, rates[i - 1] ?? 0, rates[i]),
  }))
}

/** The stage that an opportunity is in. Until all of its steps are done, it stands for the chance of the last one that is. */
export function stageOf({ serviceTypeCode, stageCode, doneSteps }: Opportunity): ChanceStage {
  const stages = stagesOf(serviceTypeCode)
  const stage = stages[stageCode - 1]
  const steps = (stage.subChanceStages ?? []).map(step => ({
    ...step,
    stageStatus: doneSteps.includes(step.code) ? 1 : 0,
  }))
  const done = steps.filter(({ stageStatus }) => stageStatus)
  const before = stages[stageCode - 2]?.rate ?? 0
  const rate = done.length === steps.length ? stage.rate : (done.at(-1)?.rate ?? before)
  return { ...stage, rate, subChanceStages: steps }
}
