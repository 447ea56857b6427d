import { ChevronRight, Sparkles } from 'lucide-react'
import { useRef } from 'react'
import { Field, SelectField, TextAreaField, TextField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Combobox } from '@/foundation/ui/combobox'
import { InfoLabel } from '@/foundation/ui/info-label'
import { Label } from '@/foundation/ui/label'
import { RadioGroup, RadioGroupItem } from '@/foundation/ui/radio-group'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import type { HookFieldsProps } from '../hook-form-values'
import { HOOK_HTTP_METHODS } from '../use-hooks'
import { HookScriptEditor } from './hook-script-editor'
import { HOOK_SCRIPT_STARTERS, type ScriptStarter } from './script-starters'

const HANDLER_TYPES = ['script', 'http', 'prompt'] as const

/** The handler of a hook: the tools that it runs for, its type, and the settings of that type. */
export function HandlerFields(props: HookFieldsProps) {
  const { t } = useTexts('hooks')
  const { form, locked } = props
  const handler = form.field('handler_type')
  return (
    <>
      <Field group label={t('form.handlerType')} error={handler.error} disabled={locked}>
        {({ id, disabled }) => (
          <RadioGroup
            aria-labelledby={`${id}-label`}
            value={handler.value}
            onValueChange={handler.onChange}
            disabled={disabled}
            className="flex-row gap-5"
          >
            {HANDLER_TYPES.map((type) => (
              <div key={type} className="flex items-center gap-2">
                <RadioGroupItem id={`${id}-${type}`} value={type} />
                <Label htmlFor={`${id}-${type}`} className="font-normal">
                  {type}
                </Label>
              </div>
            ))}
          </RadioGroup>
        )}
      </Field>
      <MatcherField {...props} />
      <AdvancedFilters {...props} />
      {handler.value === 'script' && <ScriptFields {...props} />}
      {handler.value === 'http' && <HttpFields {...props} />}
      {handler.value === 'prompt' && <PromptFields {...props} />}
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

function MatcherField({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  const { value, onChange, error } = form.field('matcher')
  return (
    <Field
      label={t('form.matcher')}
      tip={t('form.matcherTip')}
      hint={t('form.matcherHint')}
      error={error}
      disabled={locked}
    >
      {(control) => (
        <Combobox
          {...control}
          value={value}
          onChange={onChange}
          options={HOOK_MATCHER_PRESETS.map(([preset, label, meaning]) => ({
            value: preset,
            label: meaning ? `${label} (${t(meaning)})` : label,
          }))}
          placeholder="^bash$"
          customLabel={t('form.matcherCustom')}
        />
      )}
    </Field>
  )
}

function AdvancedFilters({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  return (
    <details className="group rounded-lg border border-border">
      <summary className="flex list-none items-center gap-1.5 rounded-lg px-3 py-2 font-medium text-sm hover:bg-muted/60">
        <ChevronRight className="size-4 text-muted-foreground transition-transform group-open:rotate-90" />
        {t('form.advanced')}
      </summary>
      <TextField
        {...form.field('if_expr')}
        code
        disabled={locked}
        label={t('form.ifExpr')}
        tip={t('form.ifExprTip')}
        hint={t('form.ifExprHint')}
        placeholder={'tool_input.path.startsWith("/etc")'}
        className="px-3 pt-1 pb-3"
      />
    </details>
  )
}

function ScriptFields({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  const script = form.field('script_source')
  const editor = useRef<HTMLTextAreaElement>(null)

  function replaceScript(text: string) {
    editor.current?.select()
    // `execCommand` keeps the undo history, so that Ctrl+Z restores the previous script. There is no newer API for
    // that.
    if (!document.execCommand('insertText', false, text)) script.onChange(text)
  }

  return (
    <div className="flex min-w-0 flex-col gap-3">
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-1.5">
        <InfoLabel field="hook-starter" tip={t('form.scriptStarterTip')}>
          {t('form.scriptStarter')}
        </InfoLabel>
        <Select<ScriptStarter>
          value=""
          onValueChange={(starter) => replaceScript(HOOK_SCRIPT_STARTERS[starter])}
          disabled={locked}
        >
          <SelectTrigger id="hook-starter" aria-describedby="hook-starter-tip" className="sm:w-64">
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
        ref={editor}
        value={script.value}
        onChange={script.onChange}
        error={script.error}
        readOnly={locked}
      />
    </div>
  )
}

function HttpFields({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  return (
    <>
      <div className="grid gap-4 sm:grid-cols-[1fr_9rem]">
        <TextField
          {...form.field('url')}
          type="url"
          disabled={locked}
          label={t('form.url')}
          placeholder="https://example.com/hook"
        />
        <SelectField {...form.field('method')} disabled={locked} choices={HOOK_HTTP_METHODS} label={t('form.method')} />
      </div>
      <TextAreaField
        {...form.field('body_template')}
        code
        disabled={locked}
        label={t('form.bodyTemplate')}
        tip={t('form.bodyTemplateTip')}
        hint={t('form.bodyTemplateHint')}
        placeholder={'{"event": "{{.Event}}"}'}
      />
    </>
  )
}

function PromptFields({ form, locked }: HookFieldsProps) {
  const { t } = useTexts('hooks')
  return (
    <>
      <TextAreaField
        {...form.field('prompt_template')}
        rows={4}
        disabled={locked}
        label={t('form.promptTemplate')}
        placeholder={t('form.promptTemplatePlaceholder')}
      />
      <Alert icon={<Sparkles />}>
        <AlertDescription>{t('form.centralAiManagedNotice')}</AlertDescription>
      </Alert>
      <NumberField
        {...form.field('max_invocations_per_turn')}
        min={1}
        max={20}
        disabled={locked}
        label={t('form.maxInvocationsPerTurn')}
        className="w-48"
      />
    </>
  )
}
