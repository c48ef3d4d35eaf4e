/** What a customer needs of a material. */
export interface DemandRecord {
  id: number
  material: string
  qualityStandard: string
  /** Tons a month. */
  consumption: string | null
  inventoryOfDay: string | null
  ownerId: number
}
