import { useState } from 'react'
import { SelectField, TextAreaField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { TagsField } from '@/foundation/form/tags-field'
import { type UseFormReturn, useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { DeferredContent } from '@/foundation/ui/deferred-content'
import { Dialog, DialogDescription, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { SheetContent } from '@/foundation/ui/sheet'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { DescriptionField } from '../fields/description-field'
import { isDescriptionTooLong } from '../fields/description-length'
import { PRODUCT_TYPES, type Product } from '../product'
import type { ProductMutations } from '../use-product-mutations'
import { NEW_PRODUCT, type NewProductValues, toNewProduct } from './new-product'

interface CreateProductDialogProps extends Pick<ProductMutations, 'createProduct'> {
  open: boolean
  onOpenChange: (open: boolean) => void
  onCreated: (product: Product) => void
}

/** Creates a product as a draft. Its options, variants and photos are added later in the product editor. */
export function CreateProductDialog({ open, onOpenChange, createProduct, onCreated }: CreateProductDialogProps) {
  const { t } = useTexts('product-catalog')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <SheetContent className="sm:max-w-xl">
        <DialogHeader>
          <DialogTitle>{t('create.title')}</DialogTitle>
          <DialogDescription>{t('create.description')}</DialogDescription>
        </DialogHeader>
        <NewProductForm
          onCreate={(values) => createProduct.mutateAsync(toNewProduct(values))}
          onCreated={(product) => {
            onOpenChange(false)
            onCreated(product)
          }}
          onCancel={() => onOpenChange(false)}
        />
      </SheetContent>
    </Dialog>
  )
}

interface NewProductFormProps {
  onCreate: (values: NewProductValues) => Promise<Product>
  onCreated: (product: Product) => void
  onCancel: () => void
}

/** Only mounted while the dialog is open, so that each opening begins with an empty form. */
function NewProductForm({ onCreate, onCreated, onCancel }: NewProductFormProps) {
  const { t } = useTexts('product-catalog')
  const form = useForm<NewProductValues>(undefined, NEW_PRODUCT)
  const [tab, setTab] = useState('info')
  const { name, description } = form.values
  const isComplete = name.trim() !== '' && !isDescriptionTooLong(description)
  return (
    <Form form={form} onSubmit={onCreate} onSaved={onCreated}>
      <Tabs value={tab} onValueChange={setTab}>
        <TabsList className="*:flex-1 *:justify-center">
          <TabsTrigger value="info">{t('create.tabInfo')}</TabsTrigger>
          <TabsTrigger value="notes">{t('create.tabNotes')}</TabsTrigger>
        </TabsList>
        <TabsContent value="info" className="flex flex-col gap-4">
          <InformationFields form={form} />
        </TabsContent>
        <TabsContent value="notes" className="flex flex-col gap-4">
          <TextAreaField
            {...form.field('note')}
            label={t('fields.internalNote')}
            placeholder={t('create.notePlaceholder')}
            hint={t('create.internalNoteHint')}
            rows={4}
          />
          <TextAreaField
            {...form.field('note_product')}
            label={t('fields.printNote')}
            placeholder={t('create.noteProductPlaceholder')}
            hint={t('create.printNoteHint')}
            rows={4}
          />
        </TabsContent>
      </Tabs>
      <FormFooter isSaving={form.isSaving} disabled={!isComplete} onCancel={onCancel} label={t('create.submit')} />
    </Form>
  )
}

function InformationFields({ form }: { form: UseFormReturn<NewProductValues> }) {
  const { t } = useTexts('product-catalog')
  return (
    <>
      <TextField {...form.field('name')} required label={t('fields.name')} placeholder={t('create.namePlaceholder')} />
      <div className={PAIR}>
        <TextField
          {...form.field('sku')}
          label={t('fields.sku')}
          placeholder={t('create.skuPlaceholder')}
          hint={t('create.skuHint')}
          code
        />
        <SelectField
          {...form.field('type')}
          label={t('fields.productType')}
          choices={PRODUCT_TYPES.map((value) => ({ value, label: t(`create.types.${lowerCase(value)}`) }))}
        />
      </div>
      <DeferredContent height="h-80">
        <div className={PAIR}>
          <TextField
            {...form.field('category')}
            label={t('fields.category')}
            placeholder={t('create.categoryPlaceholder')}
          />
          <TextField {...form.field('brand')} label={t('fields.brand')} placeholder={t('create.brandPlaceholder')} />
        </div>
        <div className={PAIR}>
          <TextField {...form.field('unit')} label={t('fields.unit')} placeholder={t('create.unitPlaceholder')} />
          <TagsField {...form.field('tags')} label={t('create.tags')} placeholder={t('create.tagsPlaceholder')} />
        </div>
        <DescriptionField {...form.field('description')} />
      </DeferredContent>
    </>
  )
}

const PAIR = 'grid items-start gap-4 sm:grid-cols-2'

const lowerCase = <Text extends string>(text: Text) => text.toLowerCase() as Lowercase<Text>
