// What the user chooses on the phone: pictures from the camera or the album, made small enough for the road, and files.

async function chooseFiles(options: { accept?: string; capture?: string; multiple?: boolean }) {
  const input = Object.assign(
    document.createElement('input'),
    { type: 'file', hidden: true },
    options,
  )
  document.body.append(input) // or the phone may drop it while the camera is open, and its picture with it
  await new Promise(answer => {
    input.onchange = input.oncancel = answer
    input.click()
  })
  input.remove()
  return [...(input.files ?? [])]
}

const quality = 0.5

/** A picture as a JPEG of at most 1920 pixels; what can't be read as a picture stays as it is. */
export async function shrink(file: File) {
  const picture = await createImageBitmap(file).catch(() => undefined)
  if (!picture) return file
  const scale = Math.min(1, 1920 / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const paper = canvas.getContext('2d')!
  paper.fillStyle = '#fff' // a JPEG knows no transparency
  paper.fillRect(0, 0, canvas.width, canvas.height)
  paper.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const small = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality))
  return small && small.size < file.size
    ? new File([small], file.name.replace(/\.\w+$/, '.jpg'), { type: 'image/jpeg' })
    : file
}

/** One photo, or nothing when the user leaves the camera without one. */
export async function takePhoto(): Promise<File | undefined> {
  const [photo] = await chooseFiles({ accept: 'image/*', capture: 'environment' })
  return photo
}

/** Pictures from the album. */
export const pickPictures = (several = false) =>
  chooseFiles({ accept: 'image/*', multiple: several })

/** Any file, as it is. */
export async function pickFile() {
  const [file] = await chooseFiles({})
  return file as File | undefined
}
