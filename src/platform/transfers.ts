// Files that travel: each transfer has its own callbacks.

/** Sends a file as form data in the field "file" and answers the server's reply. The address is never shown: it may carry a session. */
export function uploadFile(url: string, file: File, progress: (percent: number) => void = () => {}) {
  return new Promise<unknown>((done, failed) => {
    const request = new XMLHttpRequest()
    const form = new FormData()
    form.append('file', file, file.name)
    request.upload.onprogress = ({ loaded, total }) => progress(total ? Math.floor(loaded / total * 100) : 0)
    request.onload = () => {
      try {
        done(JSON.parse(request.responseText))
      } catch {
        failed(new Error('parse'))
      }
    }
    request.onerror = request.onabort = request.ontimeout = () => failed(new Error('network'))
    request.open('POST', url)
    request.send(form)
  })
}

/** Fetches a file whole; the progress tells the size and the percentage. */
export async function downloadFile(url: string, progress: (size: number, percent: number) => void = () => {}) {
  const response = await fetch(url)
  if (!response.ok || !response.body) throw new Error(`status ${response.status}`)
  const size = Number(response.headers.get('content-length') ?? 0)
  const pieces: Uint8Array<ArrayBuffer>[] = []
  let had = 0
  for (const reader = response.body.getReader(); ;) {
    const { done, value } = await reader.read()
    if (done) break
    pieces.push(value)
    had += value.length
    progress(size || had, size ? Math.floor(had / size * 100) : 0)
  }
  return new Blob(pieces, { type: response.headers.get('content-type') ?? '' })
}

/** Hands a file to the phone's own downloads. */
export function saveFile(file: Blob, name: string) {
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
