// The table of development stages: each customer type has its own, and each stage its objectives.
import { callAjaxService, succeeded, type Call } from '@/core/request'
import type { CodeDetailEntry } from '@/records/codes'
import type { DevelopmentStageChoice, VisitReportRecord } from '@/records/visitReport'

/** The stages of a customer type, "trader" or "factory"; with the code of a stage its objectives. */
export const stageTable = (custType: string, cvParm2 = '0'): Call => [
  'POST',
  'codeDetail/getCodeDetails/',
  { ctCode: 'DATA.DevelopmentStage', cvParm1: custType, cvParm2 },
]

/** Codes travel as numbers, too. */
export const isSameEntry = (one: CodeDetailEntry, other?: CodeDetailEntry) =>
  String(one.cvCode) === String(other?.cvCode)

const entriesOf = (codes: string | null) =>
  (codes || '').split(',').flatMap(cvCode => (cvCode ? { cvCode, cvName: '' } : []))

/** The stage that a report holds, by its codes alone. */
export function stageOf(report: VisitReportRecord): DevelopmentStageChoice {
  const [checkedCode] = Number(report.developStage) > 0 ? entriesOf(report.developStage) : []
  return { checkedCode, subChanceCode: entriesOf(report.missionObjectives) }
}

async function read(custType: string, stage?: string) {
  const reply = await callAjaxService<CodeDetailEntry[] | null>(...stageTable(custType, stage))
  return (reply && succeeded(reply) && reply.data) || []
}

/** The same with its names; what can't be found stays as it is. */
export async function nameStage(
  custType: string,
  { checkedCode, subChanceCode }: DevelopmentStageChoice,
): Promise<DevelopmentStageChoice> {
  const find = (entries: CodeDetailEntry[], wanted: CodeDetailEntry) =>
    entries.find(entry => isSameEntry(entry, wanted)) ?? wanted
  if (!checkedCode) return { subChanceCode }
  const stages = await read(custType)
  const objectives = subChanceCode.length ? await read(custType, checkedCode.cvCode) : []
  return {
    checkedCode: find(stages, checkedCode),
    subChanceCode: subChanceCode.map(objective => find(objectives, objective)),
  }
}
