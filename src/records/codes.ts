/** An entry of a flat dictionary. */
export interface DictEntry { code: string; desc: string }

/** An entry of a code table; the server may send more fields, which travel with it. */
export interface CodeDetailEntry { cvCode: string; cvName: string }
