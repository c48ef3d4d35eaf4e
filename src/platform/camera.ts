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
/** Of the shorter side: it is the one that the letters of a long screenshot depend on. */
const mostAcross = 1920
/** An iPhone leaves a larger canvas blank. */
const mostPixels = 4096 * 4096

function draw(picture: ImageBitmap, scale: number) {
  const canvas = document.createElement('canvas')
  canvas.width = Math.floor(picture.width * scale)
  canvas.height = Math.floor(picture.height * scale)
  const paper = canvas.getContext('2d')!
  paper.fillStyle = '#fff' // a JPEG knows no transparency
  paper.fillRect(0, 0, canvas.width, canvas.height)
  paper.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality))
}

/**
 * A picture as a JPEG for the road, of so many bytes at most. A JPEG or PNG that is smaller already stays as it is, and so
 * does what can't be read as a picture.
 */
export async function shrink(file: File, bytes = Infinity) {
  const picture = await createImageBitmap(file).catch(() => undefined)
  if (!picture) return file
  const { width, height } = picture
  let scale = Math.min(
    1,
    mostAcross / Math.min(width, height),
    Math.sqrt(mostPixels / width / height),
  )
  let small = await draw(picture, scale)
  while (small && small.size > bytes) {
    scale *= 0.95 * Math.sqrt(bytes / small.size)
    small = await draw(picture, scale)
  }
  picture.close()
  if (!small) return file
  const isSmaller = file.size <= Math.min(small.size, bytes)
  if (isSmaller && file.type === 'image/png') return file
  const jpeg = isSmaller && file.type === 'image/jpeg' ? file : small
  // Some records know a JPEG by this ending alone.
  return new File([jpeg], `${file.name.replace(/\.\w+$/, '')}.jpg`, { type: 'image/jpeg' })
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
