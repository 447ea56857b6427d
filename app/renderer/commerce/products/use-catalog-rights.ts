import { hasMinimumRole, useAuthStore } from '@/foundation/session/auth-store'

/** What the signed-in member may do with the catalogue. Everybody may look at it, and restore from the trash. */
export function useCatalogRights() {
  const role = useAuthStore((state) => state.role)
  return {
    /** Also while the role isn't known yet: the server has the last word. */
    canWrite: role !== 'viewer',
    /** Decides what customers see: publishing, taking off sale, the trash, the assistants' index, commerce sources. */
    canPublish: hasMinimumRole(role, 'admin'),
  }
}
