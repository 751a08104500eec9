/** The navigation's packages try whether a native shell has screens of its own, and go on without. */
export {}
