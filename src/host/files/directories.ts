/** The folders that are there from the start. */
export const directories = {
  mainBundle: '/bundle',
  cache: '/cache',
  document: '/documents',
  library: '/library',
  temporary: '/cache/temporary',
  pictures: '/pictures',
}
