// What customers need of which material.
import type { Sent } from '../http.ts'
import type { Staff } from '../kept.ts'
import type { World } from '../world.ts'

/**
 * Each field is free text, amounts included, so nothing here can be added up without parsing.
 */
export const demandFields = {
  material: String,
  qualityStandard: String,
  consumption: String,
  inventoryOfDay: String,
}

export function addDemand(
  world: World,
  me: Staff,
  customerId: number,
  sent: Sent<typeof demandFields>,
) {
  // The newest demand comes first. Fields that weren't sent are stored as '', and the owner's name
  // is copied as it is now.
  world.demands.unshift({
    id: world.newId(),
    customerId,
    ownerId: me.id,
    ownerName: me.name,
    material: sent.material ?? '',
    qualityStandard: sent.qualityStandard ?? '',
    consumption: sent.consumption ?? '',
    inventoryOfDay: sent.inventoryOfDay ?? '',
  })
}
