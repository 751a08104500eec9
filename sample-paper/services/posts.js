/** What papers put beside the posts of a network: each gets the height that it asks for. */
addEventListener('message', ({ source, data }) => {
  const frame = [...document.querySelectorAll('iframe')].find(({ contentWindow }) => contentWindow === source)
  if (frame && data.service === 'posts') frame.style.height = `${data.height}px`
})
