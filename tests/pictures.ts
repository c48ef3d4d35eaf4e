// The camera, the album and the uploads of a phone, for tests that mock those services with it.
export const camera = { picture: new File(['1'], 'licence.JPG') }
export const takePhoto = () => camera.picture
export const pickPictures = () => [new File(['2'], 'plan.gif')]
export const shrink = (picture: File) => picture

export async function uploadFile(url: string, file: File) {
  const body = new FormData()
  body.append('file', file)
  const response = await fetch(url, { method: 'POST', body })
  return { reply: await response.json(), sessionKey: response.headers.get('x-user_session_key') }
}
