/** An entry of a flat dictionary. */
export interface DictEntry {
  code: string
  desc: string
}

/** An entry of a code table; the server may send more fields, which travel with it. */
export interface CodeDetailEntry {
  cvCode: string
  cvName: string
}

export const partnerTypes: DictEntry[] = [
  { code: '0', desc: '贸易商' },
  { code: '1', desc: '工厂' },
]

/** The lists that the app knows without asking. */
export const builtInLists: Record<string, DictEntry[] | undefined> = {
  CustomerAttr: [
    { code: '0', desc: '客户' },
    { code: '2', desc: '客户/供应商' },
  ],
  custType: partnerTypes,
  supType: partnerTypes,
  projectType: [
    { code: '1', desc: '新客户新项目' },
    { code: '2', desc: '老客户新项目' },
    { code: '3', desc: '切换对手项目' },
    { code: '4', desc: '替换在供材料项目' },
  ],
}
