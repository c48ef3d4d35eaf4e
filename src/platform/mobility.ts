// The container's mobility management: whether the app may start, and where a newer app lies.

export interface StartReport {
  status: string
  newAppUrl?: string
}

/** A browser has no such component: every start is free, and no newer app waits. */
export const startReport = async (): Promise<StartReport> => ({ status: 'success' })
