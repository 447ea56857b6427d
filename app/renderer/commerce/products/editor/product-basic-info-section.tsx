import { Tag } from 'lucide-react'
import type { ReactNode } from 'react'
import { CommaListField } from '@/foundation/form/comma-list-field'
import { SelectField, TextAreaField, TextField } from '@/foundation/form/fields'
import { TagsField } from '@/foundation/form/tags-field'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { DescriptionField } from '../fields/description-field'
import { PRODUCT_TYPES, type Product, sellableVariants } from '../product'
import type { ProductMutations } from '../use-product-mutations'
import { basicInfoOf, basicInfoSchema, basicInfoUpdate, type ProductBasicInfoForm } from './basic-info'
import { EditableCard } from './editable-card'
import { StoredField, StoredList, StoredText } from './stored-text'
import { PricingSummary, SpecificationSummary } from './variant-summaries'

interface ProductBasicInfoSectionProps extends Pick<ProductMutations, 'updateProduct'> {
  product: Product
}

/** The basic data of a product, with a summary of its variants. */
export function ProductBasicInfoSection({ product, updateProduct }: ProductBasicInfoSectionProps) {
  const { t } = useTexts('product-catalog')
  const localTime = useLocalTime()
  const variants = sellableVariants(product.variants)
  return (
    <EditableCard
      title={t('overview.title')}
      description={t('overview.revisionAndDate', {
        revision: product.revision,
        date: localTime(product.created_at, 'day'),
      })}
      editLabel={t('overview.edit')}
      saveLabel={t('overview.saveChanges')}
      product={product}
      valuesOf={basicInfoOf}
      schema={basicInfoSchema}
      updateOf={basicInfoUpdate}
      updateProduct={updateProduct}
    >
      {(values, form) => (
        <>
          <Group title={t('overview.groups.basic')}>
            {form ? <IdentityFields form={form} /> : <Identity values={values} />}
          </Group>
          <Group title={t('overview.groups.prices')} className="sm:grid-cols-3">
            <PricingSummary variants={variants} />
          </Group>
          <Group title={t('overview.groups.specifications')}>
            <SpecificationSummary variants={variants} />
          </Group>
          <Group title={t('overview.groups.notes')}>
            {form ? <ContentFields form={form} /> : <Content values={values} />}
          </Group>
        </>
      )}
    </EditableCard>
  )
}

function Group({ title, className, children }: { title: string; className?: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-3">
      <h4 className="font-medium text-muted-foreground text-sm">{title}</h4>
      <div className={cn('grid gap-4 sm:grid-cols-2', className)}>{children}</div>
    </section>
  )
}

function Identity({ values }: { values: ProductBasicInfoForm }) {
  const { t, tOr } = useTexts('product-catalog')
  const { sku, name, category, brand, type, measure_group, tags, keyword, aliases } = values
  return (
    <>
      <StoredField required label={t('fields.sku')}>
        <code className="rounded-sm bg-muted px-1.5 py-0.5 text-xs">{sku}</code>
      </StoredField>
      <StoredText required label={t('fields.name')} text={name} empty="" />
      <StoredText label={t('fields.category')} text={category} empty={t('table.uncategorized')} />
      <StoredText label={t('fields.brand')} text={brand} empty={t('overview.noBrand')} />
      <StoredField label={t('fields.type')}>
        <Badge variant="outline">{tOr(`overview.types.${type.toLowerCase()}`, type)}</Badge>
      </StoredField>
      <StoredText label={t('fields.measureGroup')} text={measure_group} empty={t('overview.defaultMeasureGroup')} />
      <StoredList label={t('fields.tags')} entries={tags} empty={t('overview.noTags')} icon={<Tag />} />
      <StoredText label={t('fields.keyword')} text={keyword} empty={t('overview.noKeywords')} />
      <StoredList
        label={t('overview.aliases')}
        entries={aliases}
        empty={t('overview.noAliases')}
        className="sm:col-span-2"
      />
    </>
  )
}

interface FieldsProps {
  form: UseFormReturn<ProductBasicInfoForm>
}

function IdentityFields({ form: { field } }: FieldsProps) {
  const { t, tOr } = useTexts('product-catalog')
  // Another system may have stored a type that isn't in the list.
  const types = [...new Set<string>([...PRODUCT_TYPES, field('type').value])]
  return (
    <>
      <TextField
        {...field('sku')}
        required
        label={t('fields.sku')}
        placeholder={t('fields.skuPlaceholder')}
        code
        autoFocus
      />
      <TextField {...field('name')} required label={t('fields.name')} placeholder={t('fields.namePlaceholder')} />
      <TextField {...field('category')} label={t('fields.category')} placeholder={t('fields.categoryPlaceholder')} />
      <TextField {...field('brand')} label={t('fields.brand')} placeholder={t('fields.brandPlaceholder')} />
      <SelectField
        {...field('type')}
        label={t('fields.type')}
        choices={types.map((value) => ({ value, label: tOr(`overview.types.${value.toLowerCase()}`, value) }))}
      />
      <TextField
        {...field('measure_group')}
        label={t('fields.measureGroup')}
        placeholder={t('fields.measureGroupPlaceholder')}
      />
      <TagsField {...field('tags')} label={t('fields.tags')} placeholder={t('fields.tagsPlaceholder')} />
      <TextField {...field('keyword')} label={t('fields.keyword')} placeholder={t('fields.keywordPlaceholder')} />
      <CommaListField
        {...field('aliases')}
        label={t('overview.aliases')}
        placeholder={t('overview.aliasesPlaceholder')}
        className="sm:col-span-2"
      />
    </>
  )
}

function Content({ values: { description, note, note_product } }: { values: ProductBasicInfoForm }) {
  const { t } = useTexts('product-catalog')
  return (
    <>
      <StoredText
        label={t('fields.description')}
        text={description}
        empty={t('overview.noDescription')}
        className="sm:col-span-2"
      />
      <StoredText label={t('fields.note')} text={note} empty={t('overview.noNote')} />
      <StoredText label={t('fields.noteProduct')} text={note_product} empty={t('overview.noNoteProduct')} />
    </>
  )
}

function ContentFields({ form: { field } }: FieldsProps) {
  const { t } = useTexts('product-catalog')
  return (
    <>
      <div className="sm:col-span-2">
        <DescriptionField {...field('description')} rows={5} />
      </div>
      <TextAreaField {...field('note')} label={t('fields.note')} placeholder={t('fields.notePlaceholder')} />
      <TextAreaField
        {...field('note_product')}
        label={t('fields.noteProduct')}
        placeholder={t('fields.noteProductPlaceholder')}
      />
    </>
  )
}
