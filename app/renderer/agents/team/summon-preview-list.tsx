import { TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import type { SummonPreview } from './use-agent-summon'

/** The agents that the previewed request would create. */
export function SummonPreviewList({ preview }: { preview: SummonPreview }) {
  const { t } = useTexts('import-export')
  const roles = preview.roles ?? []
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 text-sm">
        <Badge variant="info">{t('summon.previewBadge')}</Badge>
        <h2 className="font-medium">{t('summon.previewSummary', { count: roles.length })}</h2>
      </div>
      {[...new Set(preview.warnings)].map((warning) => (
        <Alert key={warning} tone="warning" icon={<TriangleAlert />}>
          <AlertDescription>{warning}</AlertDescription>
        </Alert>
      ))}
      <ul className="grid gap-2.5 sm:grid-cols-2 xl:grid-cols-3">
        {roles.map((role) => (
          <li key={role.role_key} className="flex min-w-0 flex-col gap-1 rounded-lg border border-border p-3 text-sm">
            <span className="wrap-anywhere font-medium">{role.display_name}</span>
            <span className="wrap-anywhere font-mono text-muted-foreground text-xs">
              {role.agent_key} · {role.role_key}
            </span>
            <span className="flex flex-wrap items-center gap-x-2 gap-y-1 text-muted-foreground text-xs">
              <Badge variant="secondary">{role.provider || t('summon.providerFallback')}</Badge>
              {role.model || t('summon.modelFallback')}
            </span>
            {role.description && <p className="wrap-anywhere pt-1 text-muted-foreground">{role.description}</p>}
          </li>
        ))}
      </ul>
    </>
  )
}
