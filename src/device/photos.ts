/** Sharp enough for the smallest print on a paper or a slip, and on its way in seconds on a weak line. */
const longest = 2400
const heaviest = 1_000_000

/** A photo as it is sent: upright, and no larger than it has to be. One that the phone can't read goes as it is. */
export async function lighter(photo: File): Promise<File> {
  const address = URL.createObjectURL(photo)
  try {
    const picture = new Image()
    picture.src = address
    await picture.decode()
    const { naturalWidth: width, naturalHeight: height } = picture
    const isSmall = Math.max(width, height) <= longest && photo.size < heaviest
    const drawn = isSmall ? undefined : await draw(picture, Math.min(1, longest / Math.max(width, height)))
    if (!drawn) return photo
    const name = `${photo.name.replace(/\.\w+$/, '')}.jpg`
    return new File([drawn], name, { type: drawn.type, lastModified: photo.lastModified })
  } catch {
    return photo
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** Fine print suffers less from stronger compression than from fewer points, down to a limit. */
async function draw(picture: HTMLImageElement, scale: number): Promise<Blob | null> {
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.naturalWidth * scale)
  canvas.height = Math.round(picture.naturalHeight * scale)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff' // what was transparent would turn black
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  for (const quality of [0.88, 0.8, 0.7, 0.6]) {
    const drawn = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality))
    if (!drawn || drawn.size < heaviest) return drawn
  }
  return draw(picture, scale * 0.8)
}
