/** Reports to web apps of Firebase. */
import {
  initializeAnalytics,
  logEvent,
  setAnalyticsCollectionEnabled,
  setUserId,
} from 'FIREBASE_HOST/firebasejs/9.22.1/firebase-analytics.js';
import { initializeApp } from 'FIREBASE_HOST/firebasejs/9.22.1/firebase-app.js';

/**
 * Analytics instances by project name. Events go to those in here, so removing an entry is what
 * ends the reports to it.
 */
const instances = new Map();

/**
 * Turns an error into a warning, so that one failing project doesn't keep the loop below from
 * reaching the others.
 */
function attempt(act) {
  try {
    act();
  } catch (error) {
    console.warn(error.message);
  }
}

addEventListener('fa_add_project', ({ detail: { name, config } }) =>
  attempt(() => {
    // `user_id` and `debug_mode` are taken out, so that only the remaining settings reach Firebase
    // as its options.
    const { user_id, debug_mode, ...options } = config;
    // The project's name becomes the name of the Firebase app, which lets several live side by
    // side. Automatic page views are switched off, so views are reported only when the app logs
    // them.
    const analytics = initializeAnalytics(initializeApp(options, name), {
      config: { send_page_view: false },
    });
    setAnalyticsCollectionEnabled(analytics, true);
    if (user_id) setUserId(analytics, user_id);
    // Comes last: a project whose setup throws above isn't stored, and gets no events.
    instances.set(name, analytics);
  }),
);

addEventListener('fa_delete_project', ({ detail: { name } }) => instances.delete(name));

addEventListener('fa_log_event', ({ detail: { name, data } }) => {
  for (const analytics of instances.values()) attempt(() => logEvent(analytics, name, data));
});
