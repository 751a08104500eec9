/** The version of the app's logic, in three digits. The server offers a newer one by it. */
export const bundleVersion = '001'
