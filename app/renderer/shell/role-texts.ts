/** How the `tenants` texts name each role. */
export const ROLE_TEXTS = {
  owner: 'roleOwner',
  admin: 'roleAdmin',
  operator: 'roleOperator',
  viewer: 'roleViewer',
} as const
