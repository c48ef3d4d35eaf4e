/** The fields in which lists and details say how far a record has come. */
const fields = ['statusKey', 'approvalStatus', 'applyStatus']

export const statesOf = (record: object) =>
  Object.fromEntries(
    Object.entries(record)
      .filter(([field]) => fields.includes(field))
      .map(([field, state]) => [field, String(state)]),
  )
