// What is sent of a customer whose form has been changed.
import { only } from '@/core/forms'
import type { asForm } from '@/core/partnerEdit'
import type { CustomerRecord } from '@/records/customer'

/**
 * Follows whatever asForm returns for a CustomerRecord, so a change to that function's result
 * reaches changedCustomer without a second declaration here.
 */
export type CustomerFields = ReturnType<typeof asForm<CustomerRecord>>

/**
 * These names are the list given to only when the payload is built, so a form field that should be
 * sent has to be named here too.
 */
const fields = [
  'id', 'enpId', 'fullName', 'enFullName', 'name', 'licenseNo', 'lngLat', 'chanceNum', 'natureStr', 'province', 'city', 'county',
  'custType', 'custTypeName', 'region', 'regionName', 'deptId', 'deptName', 'poolId', 'poolName', 'resClass', 'resClassName', 'type', 'typeName',
  'nature', 'natureName', 'scope', 'regCapital', 'coveredArea', 'employees', 'country', 'countryName', 'addressCode', 'locations',
  'tel', 'faxNo', 'webSite', 'inventoryOfDay', 'trade', 'tradeName', 'kind', 'kindName', 'procurementMode', 'coverArea',
  'injeMachNum', 'extrMachSnum', 'extrMachDnum', 'category', 'purpose', 'lowPeakSeason', 'salesRate', 'downTrend',
  'payMode', 'payModeName', 'deliveryMode', 'intro', 'ownerId', 'ownerName', 'creator', 'creatorName', 'updater', 'updaterName',
  'status', 'statusName', 'holdTime', 'deadLine', 'createTime', 'updateTime', 'approver', 'approvalStatus', 'approvalViewStatus',
  'approvalOpinion', 'nsCode',
]

/**
 * Two keys take their value from a field of another name: deliveryModeName from deliveryMode and
 * approvalTime from updateTime. They stand after the spread, so they win over a key of the same
 * name in it.
 */
export const changedCustomer = (customer: CustomerFields) => ({
  ...only(fields, customer),
  deliveryModeName: customer.deliveryMode,
  approvalTime: customer.updateTime,
})
