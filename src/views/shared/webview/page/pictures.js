/** What the pictures of an article do. */

export function openGallery(url) {
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'OPEN_GALLERY', content: url }));
}

export function showImageOptions(link, imageUrl) {
  ReactNativeWebView.postMessage(
    JSON.stringify({ type: 'SHOW_IMAGE_OPTIONS', content: { link, url: imageUrl } }),
  );
}

/**
 * Tries the picture in high resolution, then gives up its place, until the app has found a kept copy: devices can count as
 * connected where no server can be reached.
 */
export function handleImageError(img) {
  // A copy on the device can be damaged, and servers can show pictures that they let nobody read.
  const hindrance = ['srcset', 'crossorigin'].find(name => img.hasAttribute(name));
  if (hindrance) return img.removeAttribute(hindrance);
  const better = img.getAttribute('hrsrc');
  if (better && img.getAttribute('src') !== better) {
    img.src = better;
    return;
  }
  img.style.height = 0;
  const script = img.getAttribute('data-save');
  img.removeAttribute('data-save');
  img.setAttribute('data-missing', script ?? '');
  if (script) new Function(script.replace('saveImage', 'retrieveImage')).call(img);
}

/** The network is back, also for pictures that the app doesn't keep. */
export function retryPictures() {
  pageLibrary.retryAds();
  for (const img of document.querySelectorAll('img[src]')) {
    const script = img.getAttribute('data-missing');
    if (script !== null) {
      img.removeAttribute('data-missing');
      Object.assign(img.style, { display: '', height: '' });
      if (script) img.setAttribute('data-save', script);
    }
    if (img.naturalWidth > 0) continue;
    if (script !== null) img.onerror = () => handleImageError(img);
    img.src = img.getAttribute('src');
  }
  saveImages();
}

/** Has the app keep or restore the article's pictures, each only once however often this runs. */
export function saveImages() {
  const take = (img, name) => {
    const script = img.getAttribute(name);
    img.removeAttribute(name);
    if (script) new Function(script).call(img);
  };
  for (const img of document.querySelectorAll('img[data-save]')) {
    if (img.complete && img.naturalWidth > 0) take(img, 'data-save');
    else img.addEventListener('load', () => take(img, 'data-save'), { once: true });
  }
  for (const img of document.querySelectorAll('img[data-retrieve]')) {
    const script = img.getAttribute('data-retrieve');
    take(img, 'data-retrieve');
    img.setAttribute('data-missing', script.replace('retrieveImage', 'saveImage'));
    img.style.display = 'none';
    img.onerror = null;
  }
}

/** Unless it is shown from the device. Only pictures that were asked for anonymously can be read: all others come again. */
export function saveImage(img, paper, issue, edition, filename, image, filetime) {
  if (img.srcset) return;
  const save = picture => {
    const canvas = document.createElement('canvas');
    canvas.width = picture.naturalWidth;
    canvas.height = picture.naturalHeight;
    const context = canvas.getContext('2d');
    // Where a picture has no ground of its own, JPEG would make it black.
    context.fillStyle = 'white';
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.drawImage(picture, 0, 0);
    const base64 = canvas.toDataURL('image/jpeg', 1).replace('data:image/jpeg;base64,', '');
    const content = { base64, paper, issue, edition, filename, image, filetime };
    ReactNativeWebView.postMessage(JSON.stringify({ type: 'SAVE_IMAGE', content }));
  };
  if (img.crossOrigin) return save(img);
  const copy = new Image();
  copy.crossOrigin = 'anonymous';
  copy.onload = () => save(copy);
  copy.src = img.src;
}

export function retrieveImage(img, paper, issue, edition, filename, image, filetime) {
  const imageSrc = img.getAttribute('src');
  const content = { imageSrc, paper, issue, edition, filename, image, filetime };
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'RETRIEVE_IMAGE', content }));
}

export function replaceImgSrcWithBase64(src, base64) {
  for (const img of document.querySelectorAll('img')) {
    if (img.getAttribute('src') !== src) continue;
    img.parentElement.onclick = () => openGallery(base64);
    img.src = base64;
    img.removeAttribute('data-missing');
    Object.assign(img.style, { display: '', height: '' });
  }
}

/** Spreads the pictures over the text, one for each height of the visible area. */
export function moveImages(height) {
  const texts = [...document.querySelectorAll('.abody')];
  if (texts.length < 2) return;
  document.querySelectorAll('div[id^="imgArt"]').forEach((block, index) => {
    if (block.childElementCount === 0) return;
    const isBelow = text => text.getBoundingClientRect().top + scrollY > height * (index + 1);
    texts.find(isBelow)?.after(block);
  });
}
