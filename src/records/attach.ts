/** What the server answers an upload with; the path and the name each end with "|". */
export interface UploadedFile {
  id: number | string
  files: string
  host: string
  orgName: string
}

/** A stored file as records list it: its address is the host followed by `attach`. */
export interface AttachRecord {
  id: number | string
  orgName: string
  host?: string
  attach: string
  attachExt: string
}

/** Several paths or names run together, each followed by "|". */
export const attachList = (text?: string | null) => (text ?? '').split('|').filter(Boolean)

const documents = ['xls', 'xlsx', 'doc', 'docx', 'txt', 'pdf', 'rar', 'zip']
const pictures = ['jpg', 'jpeg', 'png']

/** Pictures are shown, documents are opened, anything else is kept and not shown. */
export function fileKind(extension?: string | null) {
  const ending = (extension ?? '').toLowerCase().replace(/^.*\./, '')
  return pictures.includes(ending) ? 'picture' : documents.includes(ending) ? 'document' : 'other'
}

/** An uploaded file in the form in which records list their files. */
export function asAttach({ id, files, host, orgName }: UploadedFile): AttachRecord {
  const name = orgName.replace(/\|$/, '')
  return {
    id,
    orgName: name,
    attach: host + files.replace(/\|$/, ''),
    attachExt: /\.[^.]*$/.exec(name)?.[0] ?? '',
  }
}
