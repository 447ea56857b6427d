import { useAuthStore } from './auth-store'

/** The member's workspaces and the chosen one, as the session knows them; asks nothing. */
export function useTenants() {
  const { availableTenants: tenants, tenantId, tenantName, tenantSlug } = useAuthStore()
  return {
    tenants,
    currentTenantId: tenantId,
    currentTenantName: tenantName,
    currentTenantSlug: tenantSlug,
    currentTenant: tenants.find((tenant) => tenant.slug === tenantSlug),
  }
}
