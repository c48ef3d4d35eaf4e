// Files that travel: each transfer has its own callbacks.

/** The server's reply to an upload, and the session key where it has renewed that. */
export interface UploadAnswer {
  reply: unknown
  sessionKey: string | null
}

/** A connection that has died without a word is given up after so many milliseconds. */
const patience = 60_000

/** Sends a file as form data in the field "file". The address is never shown: it may carry a session. */
export function uploadFile(
  url: string,
  file: File,
  progress: (percent: number) => void = () => {},
) {
  return new Promise<UploadAnswer>((done, failed) => {
    const request = new XMLHttpRequest()
    const form = new FormData()
    form.append('file', file, file.name)
    let silence = 0
    function waitOn() {
      clearTimeout(silence)
      silence = window.setTimeout(() => request.abort(), patience)
    }
    request.upload.onprogress = ({ loaded, total }) => {
      waitOn()
      progress(total ? Math.floor((loaded / total) * 100) : 0)
    }
    request.onloadend = () => clearTimeout(silence)
    request.onload = () => {
      try {
        done({
          reply: JSON.parse(request.responseText),
          sessionKey: request.getResponseHeader('x-user_session_key'),
        })
      } catch {
        failed(new Error('parse'))
      }
    }
    request.onerror = request.onabort = request.ontimeout = () => failed(new Error('network'))
    request.open('POST', url)
    request.send(form)
    waitOn()
  })
}

/** What an interrupted download has had, and when its file was last changed. */
export interface Part {
  data: Blob
  changed: string
}

interface Resume {
  /** Where to go on, if the server's file is still the same. */
  part?: Part
  /** Takes what there is when the connection is lost. */
  keep?: (part: Part) => void
}

/** Fetches a file whole; the progress tells the size and the percentage. */
export async function downloadFile(
  url: string,
  progress: (size: number, percent: number) => void = () => {},
  { part, keep }: Resume = {},
): Promise<Blob> {
  const connection = new AbortController()
  function inTime<Answer>(answer: Promise<Answer>) {
    const silence = setTimeout(() => connection.abort(), patience)
    return answer.finally(() => clearTimeout(silence))
  }
  const headers: HeadersInit = part ? { Range: `bytes=${part.data.size}-` } : {}
  const response = await inTime(fetch(url, { headers, signal: connection.signal }))
  const changed = response.headers.get('last-modified') ?? ''
  const goesOn = part && response.status === 206 && changed === part.changed
  if (part && !goesOn && response.status !== 200) return downloadFile(url, progress, { keep })
  if (!response.ok || !response.body) throw new Error(`status ${response.status}`)

  const pieces: BlobPart[] = goesOn ? [part.data] : []
  let had = goesOn ? part.data.size : 0
  const length = Number(response.headers.get('content-length') ?? 0)
  const size = length && had + length
  try {
    for (const reader = response.body.getReader(); ;) {
      const { done, value } = await inTime(reader.read())
      if (done) break
      pieces.push(value)
      had += value.length
      progress(size || had, size ? Math.floor((had / size) * 100) : 0)
    }
  } catch (error) {
    keep?.({ data: new Blob(pieces), changed })
    throw error
  }
  return new Blob(pieces, { type: response.headers.get('content-type') ?? '' })
}

/** Hands a file to the phone's own downloads. */
export function saveFile(file: Blob, name: string) {
  const link = Object.assign(document.createElement('a'), {
    href: URL.createObjectURL(file),
    download: name,
  })
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
