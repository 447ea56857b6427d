import { ChevronRight, Sparkles } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Combobox } from '@/foundation/ui/combobox'
import { FormField } from '@/foundation/ui/form-field'
import { InfoLabel } from '@/foundation/ui/info-label'
import { Input } from '@/foundation/ui/input'
import { Label } from '@/foundation/ui/label'
import { RadioGroup, RadioGroupItem } from '@/foundation/ui/radio-group'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Textarea } from '@/foundation/ui/textarea'
import { HOOK_HTTP_METHODS } from '../use-hooks'
import { HookScriptEditor } from './hook-script-editor'
import { ChoiceField, NumberField } from './plain-fields'
import { HOOK_SCRIPT_STARTERS, type ScriptStarter } from './script-starters'
import { useHookField } from './use-hook-field'

const HANDLER_TYPES = ['script', 'http', 'prompt'] as const

/** What runs when the hook fires, on which tools, and the settings of that kind of handler. */
export function HandlerFields() {
  const { t } = useTexts('hooks')
  const handler = useHookField('handler_type')
  return (
    <>
      <FormField {...handler.field} group label={t('form.handlerType')}>
        <RadioGroup
          aria-labelledby={`${handler.field.id}-label`}
          value={handler.value}
          onValueChange={handler.set}
          disabled={handler.control.disabled}
          className="flex-row gap-5"
        >
          {HANDLER_TYPES.map((type) => (
            <div key={type} className="flex items-center gap-2">
              <RadioGroupItem id={`hook-handler-${type}`} value={type} />
              <Label htmlFor={`hook-handler-${type}`} className="font-normal">
                {type}
              </Label>
            </div>
          ))}
        </RadioGroup>
      </FormField>
      <MatcherField />
      <AdvancedFilters />
      {handler.value === 'script' && <ScriptFields />}
      {handler.value === 'http' && <HttpFields />}
      {handler.value === 'prompt' && <PromptFields />}
    </>
  )
}

const HOOK_MATCHER_PRESETS = [
  ['^bash$', 'bash'],
  ['^edit$', 'edit'],
  ['^web_search$', 'web_search'],
  ['^mcp__.*', 'mcp__.*', 'form.matcherAnyMcpTool'],
  ['.*', '.*', 'form.matcherAnyTool'],
] as const

function MatcherField() {
  const { t } = useTexts('hooks')
  const matcher = useHookField('matcher')
  return (
    <FormField {...matcher.field} label={t('form.matcher')} tip={t('form.matcherTip')} hint={t('form.matcherHint')}>
      <Combobox
        {...matcher.control}
        value={matcher.value}
        onChange={matcher.set}
        options={HOOK_MATCHER_PRESETS.map(([value, label, meaning]) => ({
          value,
          label: meaning ? `${label} (${t(meaning)})` : label,
        }))}
        placeholder="^bash$"
        customLabel={t('form.matcherCustom')}
      />
    </FormField>
  )
}

function AdvancedFilters() {
  const { t } = useTexts('hooks')
  const condition = useHookField('if_expr')
  return (
    <details className="group rounded-lg border border-border">
      <summary className="flex list-none items-center gap-1.5 rounded-lg px-3 py-2 font-medium text-sm hover:bg-muted/60">
        <ChevronRight className="size-4 text-muted-foreground transition-transform group-open:rotate-90" />
        {t('form.advanced')}
      </summary>
      <FormField
        {...condition.field}
        label={t('form.ifExpr')}
        tip={t('form.ifExprTip')}
        hint={t('form.ifExprHint')}
        className="px-3 pt-1 pb-3"
      >
        <Input
          {...condition.control}
          value={condition.value}
          onChange={({ target }) => condition.set(target.value)}
          placeholder={'tool_input.path.startsWith("/etc")'}
          className="font-mono"
        />
      </FormField>
    </details>
  )
}

function ScriptFields() {
  const { t } = useTexts('hooks')
  const script = useHookField('script_source')
  return (
    <div className="flex min-w-0 flex-col gap-3">
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-1.5">
        <InfoLabel htmlFor="hook-starter" tip={t('form.scriptStarterTip')}>
          {t('form.scriptStarter')}
        </InfoLabel>
        <Select<ScriptStarter>
          value=""
          onValueChange={(starter) => script.set(HOOK_SCRIPT_STARTERS[starter])}
          disabled={script.control.disabled}
        >
          <SelectTrigger id="hook-starter" className="sm:w-64">
            <SelectValue placeholder={t('form.scriptStarterPlaceholder')} />
          </SelectTrigger>
          <SelectContent>
            {(Object.keys(HOOK_SCRIPT_STARTERS) as ScriptStarter[]).map((starter) => (
              <SelectItem key={starter} value={starter}>
                {t(`form.scriptStarters.${starter}`)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </div>
      <HookScriptEditor
        value={script.value}
        onChange={script.set}
        error={script.field.error}
        readOnly={script.control.disabled}
      />
    </div>
  )
}

function HttpFields() {
  const { t } = useTexts('hooks')
  const url = useHookField('url')
  const body = useHookField('body_template')
  return (
    <>
      <div className="grid gap-4 sm:grid-cols-[1fr_9rem]">
        <FormField {...url.field} label={t('form.url')}>
          <Input
            {...url.control}
            type="url"
            value={url.value}
            onChange={({ target }) => url.set(target.value)}
            placeholder="https://example.com/hook"
          />
        </FormField>
        <ChoiceField name="method" choices={HOOK_HTTP_METHODS} label={t('form.method')} />
      </div>
      <FormField
        {...body.field}
        label={t('form.bodyTemplate')}
        tip={t('form.bodyTemplateTip')}
        hint={t('form.bodyTemplateHint')}
      >
        <Textarea
          {...body.control}
          rows={3}
          value={body.value}
          onChange={({ target }) => body.set(target.value)}
          placeholder={'{"event": "{{.Event}}"}'}
          className="font-mono"
        />
      </FormField>
    </>
  )
}

function PromptFields() {
  const { t } = useTexts('hooks')
  const template = useHookField('prompt_template')
  return (
    <>
      <FormField {...template.field} label={t('form.promptTemplate')}>
        <Textarea
          {...template.control}
          rows={4}
          value={template.value}
          onChange={({ target }) => template.set(target.value)}
          placeholder={t('form.promptTemplatePlaceholder')}
        />
      </FormField>
      <Alert icon={<Sparkles />}>
        <AlertDescription>{t('form.centralAiManagedNotice')}</AlertDescription>
      </Alert>
      <NumberField
        name="max_invocations_per_turn"
        min={1}
        max={20}
        label={t('form.maxInvocationsPerTurn')}
        className="w-48"
      />
    </>
  )
}
