/** Runs once before the browser tests. */
export default () => import('../scripts/build.mjs')
