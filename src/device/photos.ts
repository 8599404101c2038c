/** The limits of a photo: sharp enough for small print on a paper, and sent in seconds on a weak line. */
const longestSide = 2400
const mostBytes = 1_000_000

/** Makes a photo upright and small enough to send. A photo that the phone can't read stays as it is. */
export async function compressPhoto(photo: File): Promise<File> {
  const address = URL.createObjectURL(photo)
  try {
    const picture = new Image()
    picture.src = address
    await picture.decode()
    const { naturalWidth: width, naturalHeight: height } = picture
    const isLight = Math.max(width, height) <= longestSide && photo.size < mostBytes
    const drawn = isLight
      ? undefined
      : await draw(picture, Math.min(1, longestSide / Math.max(width, height)))
    if (!drawn) return photo
    const name = `${photo.name.replace(/\.\w+$/, '')}.jpg`
    return new File([drawn], name, { type: drawn.type, lastModified: photo.lastModified })
  } catch {
    return photo
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** Compresses the picture more and more, down to a limit; only then it gets fewer points, which hurts small print. */
async function draw(picture: HTMLImageElement, scale: number): Promise<Blob | null> {
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.naturalWidth * scale)
  canvas.height = Math.round(picture.naturalHeight * scale)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff' // without this, transparent parts turn black
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  for (const quality of [0.88, 0.8, 0.7, 0.6]) {
    const drawn = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality))
    if (!drawn || drawn.size < mostBytes) return drawn
  }
  return draw(picture, scale * 0.8)
}
