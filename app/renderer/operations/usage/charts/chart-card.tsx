import { ChartColumn } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { Skeleton } from '@/foundation/ui/skeleton'
import { StaggeredRender } from './staggered-render'

interface ChartCardProps {
  title: string
  loading: boolean
  isEmpty: boolean
  /** The minimum height of the content, in pixels. */
  height?: number
  children: ReactNode
}

/** The frame of a chart. If a chart fails to render, the others still work. */
export function ChartCard({ title, loading, isEmpty, height = 300, children }: ChartCardProps) {
  const id = useId()
  return (
    <ErrorBoundary>
      <section
        aria-labelledby={id}
        className="flex min-w-0 flex-col gap-3 rounded-lg border border-border bg-surface p-4"
      >
        <h2 id={id} className="font-semibold text-base">
          {title}
        </h2>
        <div style={{ minHeight: height }} className="flex flex-col text-xs">
          <StaggeredRender waiting={<Skeleton className="flex-1" />}>
            {loading ? undefined : isEmpty ? <NoData /> : children}
          </StaggeredRender>
        </div>
      </section>
    </ErrorBoundary>
  )
}

function NoData() {
  const { t } = useTexts('usage')
  return (
    <div className="flex flex-1 flex-col items-center justify-center gap-2 text-muted-foreground text-sm">
      <ChartColumn aria-hidden className="size-6" />
      {t('analytics.noData')}
    </div>
  )
}
