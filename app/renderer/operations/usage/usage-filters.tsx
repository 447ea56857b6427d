import { createContext, type ReactNode, useContext, useEffect, useState } from 'react'
import { onClockSync } from '@/foundation/connection/server-clock'
import { useUiStore } from '@/foundation/session/ui-store'
import { computePeriodRange, type UsagePeriod, type UsageWindow } from './usage-period'

export interface UsageScope {
  agentId?: string
  provider?: string
  model?: string
  channel?: string
}

/**
 * The filters of the whole page. The time range only changes when a period is selected or the server's clock is
 * synchronized.
 */
export interface UsageFilters extends UsageWindow, UsageScope {
  period: UsagePeriod
}

interface UsageFilterValue {
  filters: UsageFilters
  /** An empty value clears the filter. */
  setFilter: (name: keyof UsageScope, value: string) => void
  /** Sets the filter, or clears it if it already has this value. */
  toggleFilter: (name: keyof UsageScope, value: string) => void
  /** Selecting the current period again moves its time range up to now. */
  setPeriod: (period: UsagePeriod) => void
  clearFilters: () => void
  activeFilterCount: number
}

const UsageFilterContext = createContext<UsageFilterValue | undefined>(undefined)

const SCOPES = ['agentId', 'provider', 'model', 'channel'] as const

export function UsageFilterProvider({ children }: { children: ReactNode }) {
  const [filters, setFilters] = useState<UsageFilters>(() => filtersOf('today'))
  const change = (changes: Partial<UsageFilters>) => setFilters((current) => ({ ...current, ...changes }))
  useEffect(() => onClockSync(() => setFilters((current) => ({ ...current, ...filtersOf(current.period) }))), [])
  const value: UsageFilterValue = {
    filters,
    setFilter: (name, chosen) => change({ [name]: chosen || undefined }),
    toggleFilter: (name, chosen) => change({ [name]: filters[name] === chosen ? undefined : chosen }),
    setPeriod: (period) => change(filtersOf(period)),
    clearFilters: () => change({ agentId: undefined, provider: undefined, model: undefined, channel: undefined }),
    activeFilterCount: SCOPES.filter((name) => filters[name]).length,
  }
  return <UsageFilterContext value={value}>{children}</UsageFilterContext>
}

function filtersOf(period: UsagePeriod): UsageWindow & { period: UsagePeriod } {
  return { period, ...computePeriodRange(period, useUiStore.getState().timezone) }
}

export function useUsageFilterContext(): UsageFilterValue {
  const value = useContext(UsageFilterContext)
  if (!value) throw new Error('useUsageFilterContext must be used within UsageFilterProvider')
  return value
}
