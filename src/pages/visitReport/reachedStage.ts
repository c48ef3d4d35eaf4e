/*
 * Turns the stage and objective codes of a report into full table entries with two reads in a
 * fixed order. The first finds the stage, whose code then selects the table of its objectives.
 */
import { callAjaxService, succeeded } from '@/core/request'
import type { CodeDetailEntry } from '@/records/codes'
import type { DevelopmentStageChoice, VisitReportRecord } from '@/records/visitReport'

/** The stage and the objectives that a report names by their codes; nothing while the table can't be read. */
export async function reachedStage({
  custTypeStr: cvParm1,
  developStage,
  missionObjectives,
}: VisitReportRecord): Promise<DevelopmentStageChoice | undefined> {
  async function tableOf(cvParm2: string) {
    const query = { ctCode: 'DATA.DevelopmentStage', cvParm1, cvParm2 }
    const reply = await callAjaxService<CodeDetailEntry[]>(
      'POST',
      'codeDetail/getCodeDetails/',
      query,
    )
    return (reply && succeeded(reply) && reply.data) || []
  }
  // The negated form also catches NaN, so a missing stage ends here before any request is made.
  if (!(Number(developStage) > 0)) return
  const isNamed = (code: string) => (entry: CodeDetailEntry) => String(entry.cvCode) === code
  const checkedCode = (await tableOf('0')).find(isNamed(String(developStage)))
  if (!checkedCode) return
  const objectives = await tableOf(checkedCode.cvCode)
  const codes = (missionObjectives ?? '').split(',')
  // Keeps the order of the report and drops unknown codes: "3,9" with only 3 in the table gives
  // one entry.
  return { checkedCode, subChanceCode: codes.flatMap(code => objectives.filter(isNamed(code))) }
}
