import { ArrowLeftRight } from 'lucide-react'
import { useId } from 'react'
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardFooter } from '@/foundation/ui/card'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DescribedBy } from '@/foundation/ui/described-by'
import { TruncatedListNotice } from '@/foundation/ui/truncated-list-notice'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { KnowledgeEntity, KnowledgeReviewItem } from '../knowledge-source'
import { KnowledgeData, KnowledgeEmptyState } from '../knowledge-states'
import { wholePercent } from '../percent'
import { useKnowledgeMutations } from '../use-knowledge-mutations'
import { MAX_REVIEWS, useKnowledgeReview } from '../use-knowledge-sources'

/** Pairs of entities that may be duplicates. */
export function ReviewTab({ teamId }: { teamId: string }) {
  const { t } = useTexts('knowledge')
  const { mergeReview, dismissReview } = useKnowledgeMutations(teamId)
  return (
    <KnowledgeData
      query={useKnowledgeReview(teamId, true)}
      isEmpty={({ reviews }) => !reviews?.length}
      empty={<KnowledgeEmptyState title={t('review.emptyTitle')} description={t('review.emptyDescription')} />}
    >
      {({ reviews }) => (
        <div className="flex flex-col gap-3">
          <ul className="flex flex-col gap-3">
            {reviews?.map((item) => (
              <li key={item.id}>
                <ReviewCard
                  item={item}
                  onMerge={() => mergeReview.mutateAsync(item)}
                  onDismiss={() => dismissReview.mutate(item.id)}
                />
              </li>
            ))}
          </ul>
          <TruncatedListNotice count={reviews?.length ?? 0} limit={MAX_REVIEWS} />
        </div>
      )}
    </KnowledgeData>
  )
}

interface ReviewCardProps {
  item: KnowledgeReviewItem
  onMerge: () => Promise<unknown>
  onDismiss: () => Promise<void>
}

function ReviewCard({ item, onMerge, onDismiss }: ReviewCardProps) {
  const { t } = useTexts('knowledge')
  const confirmation = useDialog()
  const merge = usePendingPromise()
  const dismissal = usePendingPromise()
  const isBusy = merge.isWaiting || dismissal.isWaiting
  const { entity_a: kept, entity_b: merged } = item
  const id = useId()

  function confirm() {
    const merging = onMerge()
    merge.waitFor(merging.catch(() => {}))
    return merging
  }

  return (
    <Card>
      <CardContent id={id} className="flex flex-wrap items-center gap-2 font-medium">
        <span className="wrap-anywhere">{kept.name}</span>
        <ArrowLeftRight aria-hidden className="size-4 shrink-0 text-muted-foreground" />
        <span className="wrap-anywhere">{merged.name}</span>
        <Badge variant="warning" className="ml-auto">
          {t('review.similarity')}: {wholePercent(item.similarity)}%
        </Badge>
      </CardContent>
      <CardContent className="grid gap-3 sm:grid-cols-2">
        <EntityBox entity={kept} />
        <EntityBox entity={merged} />
      </CardContent>
      <DescribedBy id={id}>
        <CardFooter className="justify-end">
          <Button
            type="button"
            variant="outline"
            size="sm"
            disabled={isBusy}
            onClick={() => dismissal.waitFor(onDismiss())}
          >
            {dismissal.isWaiting ? t('review.dismissing') : t('review.dismiss')}
          </Button>
          <Button type="button" size="sm" disabled={isBusy} onClick={() => confirmation.open(true)}>
            {merge.isWaiting ? t('review.merging') : t('review.merge')}
          </Button>
        </CardFooter>
      </DescribedBy>
      <ConfirmDialog
        {...confirmation.dialog}
        title={t('review.confirmTitle')}
        description={t('review.confirmDescription')}
        confirmLabel={t('review.confirm')}
        onConfirm={confirm}
      />
    </Card>
  )
}

function EntityBox({ entity }: { entity: KnowledgeEntity }) {
  const { t } = useTexts('knowledge')
  return (
    <div className="min-w-0 rounded-md border border-border bg-background px-3 py-2 text-sm">
      <p className="font-medium">{entity.entity_kind}</p>
      <p className="wrap-anywhere text-muted-foreground">{entity.description || t('review.noDescription')}</p>
    </div>
  )
}
