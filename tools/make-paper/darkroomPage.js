/** The half of the darkroom that runs in the browser. It hands out the pixels of cuts and drawings in Base64. */
globalThis.darkroom = (() => {
  const sheets = {}

  function pixels(size, draw) {
    const brush = new OffscreenCanvas(size.width, size.height).getContext('2d')
    brush.imageSmoothingQuality = 'high'
    draw(brush)
    return brush.getImageData(0, 0, size.width, size.height).data
  }

  const develop = (sheet, { left, top, width, height }, size) =>
    pixels(size, brush =>
      brush.drawImage(sheets[sheet], left, top, width, height, 0, 0, size.width, size.height),
    )

  async function base64(data) {
    const reader = new FileReader()
    reader.readAsDataURL(new Blob([data]))
    await new Promise(resolve => {
      reader.onload = resolve
    })
    return reader.result.split(',')[1]
  }

  return {
    async load([sheet, png]) {
      sheets[sheet]?.close()
      sheets[sheet] = await createImageBitmap(await (await fetch(`data:image/png;base64,${png}`)).blob())
    },

    cut: ({ sheet, cut, size }) => base64(develop(sheet, cut, size)),

    /** The pixels of the whole page where text covers them, transparent ones elsewhere. */
    text({ cut, size, leastCover }) {
      const cover = develop('text', cut, size)
      const whole = develop('all', cut, size)
      for (let alpha = 3; alpha < whole.length; alpha += 4) whole[alpha] = cover[alpha] < leastCover ? 0 : 255
      return base64(whole)
    },

    async drawing({ svg, size }) {
      const image = new Image()
      image.src = URL.createObjectURL(new Blob([svg], { type: 'image/svg+xml' }))
      await image.decode()
      const drawn = pixels(size, brush => brush.drawImage(image, 0, 0, size.width, size.height))
      URL.revokeObjectURL(image.src)
      return base64(drawn)
    },
  }
})()
