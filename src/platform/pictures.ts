import { stack } from './windows'

/** Shows pictures full screen, starting at one of them; the back key closes them. */
export async function browsePictures(images: string[], startPosition = 0) {
  const window = stack.at(-1)
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style'),
  ])
  if (!window || window !== stack.at(-1)) return // the user has gone on
  const { panels } = window
  const close = () => preview?.close()
  const preview = showImagePreview({
    images,
    startPosition,
    closeable: true,
    onClose: () => {
      panels.splice(panels.indexOf(close), 1)
    },
  })
  panels.push(close)
}
