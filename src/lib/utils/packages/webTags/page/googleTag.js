/** Reports to Google Analytics 4. One tag serves all properties. */

const measurementIds = new Map();

globalThis.dataLayer ??= [];

/** The tag wants its commands as records of arguments. */
function gtag() {
  // biome-ignore lint/complexity/noArguments: the tag takes no lists
  dataLayer.push(arguments);
}

gtag('js', new Date());

addEventListener('ga4_add_project', ({ detail: { name, config } }) => {
  const { measurementId, debug_mode, user_id } = config;
  if (measurementIds.size === 0) {
    const script = document.createElement('script');
    script.async = true;
    script.src = `TAG_HOST/gtag/js?id=${encodeURIComponent(measurementId)}`;
    document.head.append(script);
  }
  measurementIds.set(name, measurementId);
  gtag('config', measurementId, { send_page_view: false, debug_mode, ...(user_id && { user_id }) });
});

addEventListener('ga4_delete_project', ({ detail: { name } }) => measurementIds.delete(name));

addEventListener('ga4_log_event', ({ detail: { name, data } }) => {
  if (measurementIds.size > 0) gtag('event', name, { send_to: [...measurementIds.values()], ...data });
});
