import type { UseQueryResult } from '@tanstack/react-query'
import { ArrowDownLeft, ArrowUpRight, ReceiptText } from 'lucide-react'
import { formatMicroVnd } from '@/foundation/format/money'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { WalletCall, WalletLedgerEntry } from '../use-workspace-wallet'

export const LEDGER_PAGE = 15

interface LedgerTabProps {
  query: UseQueryResult<{ entries: WalletLedgerEntry[] }>
  /** Zero-based. */
  page: number
  onPageChange: (page: number) => void
}

export function LedgerTab({ query, page, onPageChange }: LedgerTabProps) {
  const { t } = useTexts('billing')
  const count = query.data?.entries.length ?? 0
  return (
    <section className="flex flex-col gap-3">
      <header className="flex items-start justify-between gap-4">
        <div>
          <h2 className="font-semibold text-base">{t('wallet.ledgerTitle')}</h2>
          <p className="text-muted-foreground text-sm">{t('wallet.ledgerDesc')}</p>
        </div>
        <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} />
      </header>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={LEDGER_PAGE} />}
        isEmpty={({ entries }) => entries.length === 0}
        empty={
          <EmptyState
            icon={ReceiptText}
            title={t('wallet.emptyLedgerTitle')}
            description={t('wallet.emptyLedgerDesc')}
          />
        }
      >
        {({ entries }) => <LedgerTable entries={entries} />}
      </DataState>
      <footer className="flex flex-wrap items-center justify-between gap-2 text-muted-foreground text-sm tabular-nums">
        {t('wallet.pageInfo', { page: page + 1, count })}
        <span className="flex gap-2">
          <Button
            type="button"
            variant="outline"
            size="sm"
            disabled={page === 0 || query.isLoading}
            onClick={() => onPageChange(page - 1)}
          >
            {t('wallet.prev')}
          </Button>
          <Button
            type="button"
            variant="outline"
            size="sm"
            disabled={count < LEDGER_PAGE}
            onClick={() => onPageChange(page + 1)}
          >
            {t('wallet.next')}
          </Button>
        </span>
      </footer>
    </section>
  )
}

function LedgerTable({ entries }: { entries: WalletLedgerEntry[] }) {
  const { t } = useTexts('billing')
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('wallet.txId')}</TableHead>
          <TableHead>{t('wallet.time')}</TableHead>
          <TableHead>{t('wallet.colDescription')}</TableHead>
          <TableHead className="text-right">{t('wallet.delta')}</TableHead>
          <TableHead>{t('wallet.tokens')}</TableHead>
          <TableHead className="text-right">{t('wallet.saleCost')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {entries.map((entry) => (
          <LedgerRow key={entry.id} entry={entry} />
        ))}
      </TableBody>
    </Table>
  )
}

function LedgerRow({ entry: { id, created_at, reason, delta_micro_vnd: delta, call } }: { entry: WalletLedgerEntry }) {
  const { t } = useTexts('billing')
  const isIncoming = delta > 0
  const Arrow = isIncoming ? ArrowDownLeft : ArrowUpRight
  const cost = call?.sale_cost_micro_vnd
  return (
    <TableRow>
      <TableCell className="font-mono text-xs">{id.slice(0, 8)}...</TableCell>
      <TableCell>
        <LocalTime date={created_at} form="dateTime" zone="system" />
      </TableCell>
      <TableCell className="min-w-40">
        {reason || '—'}
        {call && <span className="block text-muted-foreground text-xs">{call.name || t('wallet.aiModelLabel')}</span>}
      </TableCell>
      <TableCell className={cn('whitespace-nowrap text-right tabular-nums', isIncoming && 'text-success')}>
        <Arrow aria-hidden className="mr-1 inline size-3.5" />
        {isIncoming && '+'}
        {formatMicroVnd(delta)}
      </TableCell>
      <TableCell className="whitespace-nowrap tabular-nums">{call ? <Tokens call={call} /> : '—'}</TableCell>
      <TableCell className="whitespace-nowrap text-right tabular-nums">
        {cost === undefined || cost === null ? '—' : formatMicroVnd(cost)}
      </TableCell>
    </TableRow>
  )
}

function Tokens({ call }: { call: WalletCall }) {
  const { language } = useTexts('billing')
  const count = (tokens = 0) => formatNumber(tokens, language)
  const { cache_read_tokens: cached, thinking_tokens: thought } = call
  return (
    <>
      In: {count(call.prompt_tokens)} | Out: {count(call.completion_tokens)}
      {(!!cached || !!thought) && (
        <span className="block text-muted-foreground text-xs">
          {!!cached && `Bộ nhớ đệm: ${count(cached)} `}
          {!!thought && `Suy luận: ${count(thought)}`}
        </span>
      )}
    </>
  )
}
