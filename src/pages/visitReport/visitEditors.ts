// Where a new report and a draft differ.
import type { Call } from '@/core/request'
import { draftChecks, newReportChecks, type Checklist } from './visitChecks'
import { sentReport, type VisitForm } from './visitForm'

export interface VisitEditor {
  checks: Checklist
  request: (visit: VisitForm, isSubmit: 0 | 1) => Call
  /** What a present supplier is headed with, and what its name is labelled with. */
  heading: (nth: number) => string
  label: (nth: number) => string
}

export const newReport: VisitEditor = {
  checks: newReportChecks,
  // What the last report has besides goes on with this one.
  request: ({ last, ...visit }, isSubmit) => [
    'POST',
    'visit/create',
    { ...last, id: undefined, ...sentReport(visit), isSubmit },
  ],
  heading: nth => `现存供应商(${nth})`,
  label: () => '供应商',
}

export const draftReport: VisitEditor = {
  checks: draftChecks,
  request: (visit, isSubmit) => [
    'POST',
    'visit/edit',
    { id: visit.id, ...sentReport(visit), isSubmit },
  ],
  heading: () => '现存供应商',
  label: nth => `供应商(${nth})`,
}
