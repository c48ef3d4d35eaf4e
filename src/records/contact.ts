/** A contact person of a customer or a supplier. */
export interface ContactRecord {
  id: number
  name: string
  /** The partner that they work for: its kind, id and name. */
  resourceType: 'Customer' | 'Supplier'
  resourceId: number | string
  enpId: number | string
  fullName: string
  /** Their department there. */
  contactDept: string
  post: string
  /** The place in `genders`, or the word that stands there. */
  gender: number | string
  mobile: string
  tel: string
  email: string
  remark: string
  /** The own department that looks after them. */
  deptId: number | string
  deptName: string
  ownerId: number
  /** The record that they were added to, as creation sends it. */
  srcType?: 'Customer' | 'Supplier' | 'Chance'
  srcId?: number | string
}

export const genders = ['--', '男', '女']
