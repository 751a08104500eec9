/** Whether a service may know the reader again at his next start. `consentState` knows; packages, on which it builds, ask here. */
export const recognition = { isAllowed: (): boolean => false }
