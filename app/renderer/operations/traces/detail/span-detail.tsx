import type { ReactNode } from 'react'
import { VisibleAgentError } from '@/chat/visible-agent-error'
import { formatCount } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { LocalTime } from '@/foundation/ui/local-time'
import type { SpanReasoning, TraceSpan } from '../trace'
import { PreviewBlock } from './preview-block'

export function SpanDetail({ span }: { span: TraceSpan }) {
  const { t } = useTexts('traces')
  const { start_time, end_time, provider, model, metadata, input_preview, output_preview, error } = span
  const modelName = [provider, model].filter(Boolean).join('/')
  return (
    <div className="flex max-h-[50dvh] flex-col gap-2.5 overflow-y-auto pr-1.5 text-xs *:shrink-0">
      {(start_time || end_time || modelName) && (
        <p className="flex flex-wrap gap-x-4 gap-y-1">
          {start_time && (
            <Value label={t('span.start')}>
              <LocalTime date={start_time} form="dateTime" />
            </Value>
          )}
          {end_time && (
            <Value label={t('span.end')}>
              <LocalTime date={end_time} form="dateTime" />
            </Value>
          )}
          {modelName && <Value label={t('span.model')}>{modelName}</Value>}
        </p>
      )}
      <Tokens span={span} />
      {metadata?.reasoning && <Reasoning reasoning={metadata.reasoning} />}
      {input_preview && <PreviewBlock label={t('span.input')} text={input_preview} />}
      {output_preview && <PreviewBlock label={t('span.output')} text={output_preview} />}
      {error && <VisibleAgentError rawError={error} summaryClassName="text-danger" />}
    </div>
  )
}

function Value({ label, children }: { label: string; children: ReactNode }) {
  return (
    <span className="wrap-anywhere tabular-nums">
      <span className="text-muted-foreground">{label}</span> {children}
    </span>
  )
}

function Tokens({ span: { input_tokens = 0, output_tokens = 0, metadata } }: { span: TraceSpan }) {
  const { t } = useTexts('traces')
  if (!input_tokens && !output_tokens) return null
  const {
    cache_read_tokens: read = 0,
    cache_creation_tokens: written = 0,
    thinking_tokens: thinking = 0,
  } = metadata ?? {}
  const cache = [
    read > 0 && `${formatCount(read)} ${t('span.read')}`,
    written > 0 && `${formatCount(written)} ${t('span.write')}`,
  ].filter(Boolean)
  return (
    <p>
      <Value label={t('detail.tokens')}>
        {formatCount(input_tokens)} {t('detail.in')} / {formatCount(output_tokens)} {t('detail.out')}
        {cache.length > 0 && ` (${t('span.cache')} ${cache.join(', ')})`}
        {thinking > 0 && ` (${formatCount(thinking)} ${t('span.thinking')})`}
      </Value>
    </p>
  )
}

function Reasoning({ reasoning }: { reasoning: SpanReasoning }) {
  const { t, tOr } = useTexts('traces')
  const { requested_effort, source, effective_effort, fallback, used_provider_default, reason } = reasoning
  const levels = reasoning.supported_levels ?? []
  return (
    <div>
      <p className="flex flex-wrap gap-x-3 gap-y-1">
        <span className="text-muted-foreground">{t('reasoning.title')}</span>
        {requested_effort && <Value label={t('reasoning.requested')}>{requested_effort}</Value>}
        {source && <Value label={t('reasoning.source')}>{tOr(`reasoning.sources.${source}`, source)}</Value>}
        {effective_effort && <Value label={t('reasoning.effective')}>{effective_effort}</Value>}
        {fallback && <Value label={t('reasoning.fallback')}>{fallback}</Value>}
        {used_provider_default && <span>{t('reasoning.modelDefault')}</span>}
      </p>
      {reason && <p className="wrap-anywhere">{reason}</p>}
      {levels.length > 0 && (
        <p>
          <Value label={t('reasoning.supported')}>{levels.join(', ')}</Value>
        </p>
      )}
    </div>
  )
}
