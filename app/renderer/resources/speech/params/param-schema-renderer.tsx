import { useId } from 'react'
import { Field, SelectField, SwitchField, TextAreaField, TextField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Disclosure } from '@/foundation/ui/disclosure'
import { Slider } from '@/foundation/ui/slider'
import { isParamVisible, type TtsParamSchema, type TtsParams, withDefaults } from '../tts-config'

interface ParamSchemaRendererProps {
  schema: TtsParamSchema[]
  value: TtsParams
  onChange: (key: string, value: unknown) => void
}

/** Renders a form from the schema that the server sends. */
export function ParamSchemaRenderer({ schema, value, onChange }: ParamSchemaRendererProps) {
  const { t } = useTexts('tts')
  const visible = schema.filter((param) => isParamVisible(param, withDefaults(schema, value)))
  const basic = visible.filter(({ group }) => group !== 'advanced')
  const advanced = visible.filter(({ group }) => group === 'advanced')
  const renderField = (param: TtsParamSchema) => (
    <ParamField key={param.key} param={param} value={value[param.key] ?? param.default} onChange={onChange} />
  )
  return (
    <>
      {basic.map(renderField)}
      {schema.some(({ group }) => group === 'advanced') && (
        <Disclosure
          label={`${t('advanced.title')}${advanced.length > 0 ? ` (${t(advanced.length === 1 ? 'advanced.countOne' : 'advanced.count', { count: advanced.length })})` : ''}`}
        >
          <div className="flex flex-col gap-4">{advanced.map(renderField)}</div>
        </Disclosure>
      )}
    </>
  )
}

interface ParamFieldProps {
  param: TtsParamSchema
  value: unknown
  onChange: ParamSchemaRendererProps['onChange']
}

function ParamField({ param, value, onChange }: ParamFieldProps) {
  const labelId = useId()
  const { key, type, label, description, min, max, step } = param
  const texts = { label, hint: description }
  const change = (next: unknown) => onChange(key, next)
  const number = Number(value ?? 0) || 0
  switch (type) {
    case 'range':
      return (
        <Field label={<span id={labelId}>{label}</span>} hint={description}>
          {({ id, disabled }) => (
            <div className="flex items-center gap-3">
              <Slider
                id={id}
                aria-labelledby={labelId}
                disabled={disabled}
                min={min ?? 0}
                max={max ?? 1}
                step={step ?? 0.01}
                value={number}
                onValueChange={change}
              />
              <span className="w-12 text-right text-muted-foreground text-sm tabular-nums">{number.toFixed(2)}</span>
            </div>
          )}
        </Field>
      )
    case 'number':
    case 'integer':
      return (
        <NumberField
          {...texts}
          min={min}
          max={max}
          step={type === 'integer' ? 1 : (step ?? 'any')}
          value={value === undefined ? undefined : Number(value)}
          onChange={(next = 0) => change(next)}
        />
      )
    case 'enum':
      return (
        <SelectField
          {...texts}
          value={String(value ?? '')}
          onChange={change}
          choices={(param.enum ?? []).map((choice) => ({ value: String(choice.value), label: choice.label }))}
        />
      )
    case 'boolean':
      return <SwitchField {...texts} value={value === true} onChange={change} />
    case 'text':
      return <TextAreaField {...texts} value={String(value ?? '')} onChange={change} />
    default:
      return <TextField {...texts} value={String(value ?? '')} onChange={change} />
  }
}
