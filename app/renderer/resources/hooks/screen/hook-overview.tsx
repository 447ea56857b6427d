import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { LocalTime } from '@/foundation/ui/local-time'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { HookScriptEditor } from '../form/hook-script-editor'
import { HOOK_FORM_DEFAULTS } from '../hook-form-values'
import { HookValueBadge, SystemHookBadge } from '../hook-value-badge'
import type { Hook, HookHttpConfig, HookPromptConfig } from '../use-hooks'

const MAX_SCRIPT_LINES = 20

export function HookOverview({ hook }: { hook: Hook }) {
  const { t } = useTexts('hooks')
  const { config } = hook
  return (
    <div className="flex flex-col gap-5">
      <section className="flex flex-col gap-4 rounded-lg border border-border bg-surface p-4">
        <div className="flex flex-wrap items-center gap-1.5">
          <HookValueBadge value={hook.event} />
          <HookValueBadge value={hook.handler_type} />
          <Badge variant="outline">{hook.scope}</Badge>
          {hook.source === 'builtin' && <SystemHookBadge />}
          <StatusBadge
            className="ml-auto"
            status={hook.enabled ? 'success' : 'default'}
            label={hook.enabled ? t('common:enabled') : t('common:disabled')}
          />
        </div>
        {(hook.matcher || hook.if_expr) && (
          <dl className="flex flex-col gap-3">
            {hook.matcher && <Expression label={t('table.matcher')} text={hook.matcher} />}
            {hook.if_expr && <Expression label={t('form.ifExpr')} text={hook.if_expr} />}
          </dl>
        )}
        <dl className="flex flex-wrap gap-x-8 gap-y-3 border-border border-t pt-3">
          <Fact label={t('form.timeout')}>{hook.timeout_ms ?? HOOK_FORM_DEFAULTS.timeout_ms}ms</Fact>
          <Fact label={t('form.onTimeout')}>
            <Badge variant="outline">{hook.on_timeout}</Badge>
          </Fact>
          <Fact label={t('form.priority')}>{hook.priority}</Fact>
          <Fact label={t('overview.source')}>
            <Badge variant="outline">{hook.source}</Badge>
          </Fact>
          <Fact label={t('overview.version')}>v{hook.version}</Fact>
          <Fact label={t('overview.created')}>
            <LocalTime date={hook.created_at} />
          </Fact>
          <Fact label={t('overview.updated')}>
            <LocalTime date={hook.updated_at} />
          </Fact>
        </dl>
      </section>
      {hook.handler_type === 'script' && config?.source && (
        <HookScriptEditor
          readOnly
          value={config.source}
          minLines={Math.min(config.source.trimEnd().split('\n').length + 1, MAX_SCRIPT_LINES)}
        />
      )}
      {hook.handler_type === 'http' && config && <HttpHookConfig {...config} />}
      {hook.handler_type === 'prompt' && config && <PromptHookConfig {...config} />}
    </div>
  )
}

function HttpHookConfig({ url, method, body_template }: Partial<HookHttpConfig>) {
  const { t } = useTexts('hooks')
  return (
    <ConfigBox>
      {url && <Expression label={t('form.url')} text={url} />}
      {method && (
        <Fact label={t('form.method')}>
          <Badge variant="outline">{method}</Badge>
        </Fact>
      )}
      {body_template && <Template label={t('form.bodyTemplate')} text={body_template} code />}
    </ConfigBox>
  )
}

function PromptHookConfig({ prompt_template, model }: Partial<HookPromptConfig>) {
  const { t } = useTexts('hooks')
  return (
    <ConfigBox>
      {prompt_template && <Template label={t('form.promptTemplate')} text={prompt_template} />}
      {model && (
        <Fact label={t('form.model')}>
          <Badge variant="outline">{model}</Badge>
        </Fact>
      )}
    </ConfigBox>
  )
}

function Fact({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex min-w-0 flex-col gap-0.5">
      <dt className="text-muted-foreground text-xs">{label}</dt>
      <dd className="text-sm tabular-nums">{children}</dd>
    </div>
  )
}

function Expression({ label, text }: { label: string; text: string }) {
  return (
    <Fact label={label}>
      <code className="wrap-anywhere font-mono">{text}</code>
    </Fact>
  )
}

function Template({ label, text, code }: { label: string; text: string; code?: boolean }) {
  return (
    <Fact label={label}>
      <pre
        className={cn(
          'wrap-anywhere mt-0.5 whitespace-pre-wrap rounded-md border border-border bg-muted/60 px-3 py-2',
          code ? 'font-mono' : 'font-sans',
        )}
      >
        {text}
      </pre>
    </Fact>
  )
}

function ConfigBox({ children }: { children: ReactNode }) {
  const { t } = useTexts('hooks')
  return (
    <section className="flex flex-col gap-3 rounded-lg border border-border bg-surface p-4">
      <h2 className="font-semibold text-base">{t('tabs.config')}</h2>
      <dl className="flex flex-col gap-3">{children}</dl>
    </section>
  )
}
