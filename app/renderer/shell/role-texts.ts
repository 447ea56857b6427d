/** The key of each role's name in the `tenants` texts. */
export const ROLE_TEXTS = {
  owner: 'roleOwner',
  admin: 'roleAdmin',
  operator: 'roleOperator',
  viewer: 'roleViewer',
} as const
