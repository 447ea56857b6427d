import { Info } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { KnowledgeOverview } from './knowledge-overview'
import { MemoryTiersOverview } from './memory-tiers-overview'
import { OrchestrationOverview } from './orchestration-overview'
import { PipelineOverview } from './pipeline-overview'

interface CapabilityOverviewDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Explains how the platform runs every agent. */
export function CapabilityOverviewDialog({ open, onOpenChange }: CapabilityOverviewDialogProps) {
  const { t } = useTexts('v3-capabilities')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="3xl"
      // As high as the highest tab, so that the tabs don't move when another one is selected.
      className="sm:h-160"
      title={t('title')}
      description={t('subtitle')}
    >
      {/* Unmounted with the dialog, so that it always opens on the first tab. */}
      <Tabs defaultValue="pipeline">
        <TabsList>
          {TABS.map(([tab]) => (
            <TabsTrigger key={tab} value={tab}>
              {t(`tabs.${tab}`)}
            </TabsTrigger>
          ))}
        </TabsList>
        {TABS.map(([tab, Overview]) => (
          <TabsContent key={tab} value={tab}>
            <Overview />
          </TabsContent>
        ))}
      </Tabs>
      <p className="mt-auto flex items-center gap-1.5 text-muted-foreground text-xs">
        <Info aria-hidden className="size-3.5 shrink-0" />
        {t('alwaysOn')}
      </p>
    </TitledDialog>
  )
}

const TABS = [
  ['pipeline', PipelineOverview],
  ['memory', MemoryTiersOverview],
  ['knowledge', KnowledgeOverview],
  ['orchestration', OrchestrationOverview],
] as const
