/** What leave and business trips have in common. The times are milliseconds. */
export interface AbsenceRecord {
  id: number
  beginDate: number
  endDate: number
  /** The ids of the colleagues who come along, joined with ",", and their names. */
  fellowWorkers: string
  fellowWorkersName: string
  /** "0" a draft, "1" submitted, "2" refused, "3" approved. */
  approvalStatus: string
  /** "0": it has been decided about, and the applicant has not seen that yet. */
  isRead: string
  creatorName: string
  createTime: number
  /** The names of those who decide and who get a copy, and the reason of a refusal. */
  approver: string
  cc: string
  approvalOpinion: string
}

export interface LeaveRecord extends AbsenceRecord {
  /** Its name here; the forms send the code. */
  type: string
  typeCode: number
  leaveReason: string
  approvalName: string
}

export interface TripRecord extends AbsenceRecord {
  /** The applicant. */
  creator: number
  applyDate: number
  tripPlace: string
  /** In yuan, as it was typed. */
  tripCost: string
  tripReason: string
  approverStatusName: string
}

/** The types of leave, by code. */
export const leaveTypes = ['年假', '事假', '病假', '调休', '其他']

/** Up to ten digits, and up to three decimals. */
export const isTripCost = (text: string) => /^\d{1,10}(\.\d{1,3})?$/.test(text)
