/** What the app calls in the page of the web tags. Each project belongs to one of the two other scripts. */

const projects = new Map();

/**
 * A configuration with both a `projectId` and a `measurementId` counts as Firebase, and goes to
 * that script alone.
 */
const isFirebase = project => Boolean(project.projectId);

/**
 * Listeners run before `dispatchEvent` returns. An event isn't kept for listeners that are added
 * later.
 */
const tell = (name, detail) => dispatchEvent(new CustomEvent(name, { detail }));

/**
 * Text that can't be parsed gives undefined after a warning. The text "null" parses to null, so
 * callers test for any falsy result.
 */
function read(json) {
  try {
    return JSON.parse(json);
  } catch (error) {
    console.warn(error.message);
    return undefined;
  }
}

globalThis.addProject = (name, configJSON) => {
  const config = read(configJSON);
  if (!config) return;
  if (!config.projectId && !config.measurementId) {
    console.warn('No valid configuration found!');
    return;
  }
  // Kept for the later calls: the stored configuration tells which script a deletion goes to, and
  // which kinds of events are wanted.
  projects.set(name, config);
  tell(isFirebase(config) ? 'fa_add_project' : 'ga4_add_project', { name, config });
};

globalThis.deleteProject = name => {
  const config = projects.get(name);
  if (!config) {
    console.warn(`There is no project ${name}`);
    return;
  }
  // Needs the configuration that was looked up above, as only that tells which of the two scripts
  // holds the project.
  tell(isFirebase(config) ? 'fa_delete_project' : 'ga4_delete_project', { name });
  projects.delete(name);
};

globalThis.logScreenView = dataJSON => log('fa_log_event', 'screen_view', dataJSON);

globalThis.logPageView = dataJSON => log('ga4_log_event', 'page_view', dataJSON);

// Each call parses the text for itself, so the two scripts get separate data objects. A kind
// without projects is passed over.
globalThis.logEvent = (name, dataJSON) => {
  log('fa_log_event', name, dataJSON);
  log('ga4_log_event', name, dataJSON);
};

function log(event, name, dataJSON) {
  // Both sides are booleans: for "ga4_log_event" the right one is false, so a project that isn't
  // Firebase matches. Without a match the text isn't even parsed, and bad JSON then gives no
  // warning.
  const isWanted = [...projects.values()].some(config => isFirebase(config) === (event === 'fa_log_event'));
  const data = isWanted && read(dataJSON);
  if (data) tell(event, { name, data });
}
