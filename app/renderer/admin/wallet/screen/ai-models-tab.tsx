import { Sparkles } from 'lucide-react'
import { useId } from 'react'
import { formatPricePerMillionTokens } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageSkeleton } from '@/foundation/ui/skeleton'
import type { AiModelCombo, useWorkspaceAiCatalog } from '../use-workspace-ai-catalog'

type AiModelsTabProps = ReturnType<typeof useWorkspaceAiCatalog> & { mayChange: boolean }

export function AiModelsTab({ query, select, mayChange }: AiModelsTabProps) {
  const { t } = useTexts('billing')
  return (
    <DataState
      query={query}
      skeleton={<PageSkeleton />}
      isEmpty={({ combos }) => combos.length === 0}
      empty={
        <EmptyState icon={Sparkles} title={t('wallet.emptyModelsTitle')} description={t('wallet.emptyModelsDesc')} />
      }
    >
      {({ combos, selected_combo_id, default_combo_id }) => (
        <ul className="grid gap-4 md:grid-cols-2">
          {combos.map((combo) => (
            <ComboCard
              key={combo.id}
              combo={combo}
              isSelected={combo.id === selected_combo_id}
              isDefault={combo.id === default_combo_id}
              isSelecting={select.isPending}
              disabled={!mayChange || select.isPending}
              onSelect={() => select.mutate(combo.id)}
            />
          ))}
        </ul>
      )}
    </DataState>
  )
}

/** The rows of the price list. The last column tells whether a row is also shown if its price is 0. */
const PRICES = [
  ['input_micro_vnd_per_million', 'wallet.inputRate', true],
  ['output_micro_vnd_per_million', 'wallet.outputRate', true],
  ['thinking_micro_vnd_per_million', 'wallet.thinkingRate', false],
  ['cache_read_micro_vnd_per_million', 'wallet.cacheReadRate', false],
  ['cache_write_micro_vnd_per_million', 'wallet.cacheWriteRate', false],
] as const

interface ComboCardProps {
  combo: AiModelCombo
  isSelected: boolean
  isDefault: boolean
  isSelecting: boolean
  disabled: boolean
  onSelect: () => void
}

function ComboCard({ combo, isSelected, isDefault, isSelecting, disabled, onSelect }: ComboCardProps) {
  const { t } = useTexts('billing')
  const id = useId()
  return (
    <li
      className={cn(
        'flex min-w-0 flex-col gap-4 rounded-lg border border-border bg-surface p-4',
        isDefault && 'border-warning-border',
        isSelected && 'border-primary ring-1 ring-primary',
      )}
    >
      <div>
        <h3 className="flex flex-wrap items-center gap-2 font-semibold text-base">
          <span id={id}>{combo.name}</span>
          {isSelected && <Badge>{t('wallet.selectedModelBadge')}</Badge>}
          {isDefault && <Badge variant="warning">{t('wallet.defaultModelBadge')}</Badge>}
        </h3>
        {combo.description && <p className="text-muted-foreground text-sm">{combo.description}</p>}
      </div>
      <section aria-label={t('wallet.tokenRates')} className="text-sm">
        <h4 className="flex justify-between gap-4 border-border border-b pb-1.5 text-muted-foreground text-xs">
          <span>{t('wallet.tokenRates')}</span>
          <span>{t('wallet.listedPrice')}</span>
        </h4>
        <dl className="flex flex-col gap-1 pt-2 tabular-nums">
          {PRICES.filter(([name, , isAlways]) => isAlways || (combo[name] ?? 0) > 0).map(([name, label]) => (
            <div key={name} className="flex justify-between gap-4">
              <dt>{t(label)}</dt>
              <dd className="text-right">{formatPricePerMillionTokens(combo[name])}</dd>
            </div>
          ))}
        </dl>
      </section>
      <Button
        type="button"
        variant="outline"
        className="mt-auto"
        aria-describedby={id}
        disabled={disabled || isSelected}
        onClick={onSelect}
      >
        {t(isSelected ? 'wallet.selectedModelBadge' : isSelecting ? 'wallet.selecting' : 'wallet.selectModel')}
      </Button>
    </li>
  )
}
