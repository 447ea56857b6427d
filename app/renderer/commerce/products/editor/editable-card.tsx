import { Pencil, TriangleAlert } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { ZodType } from 'zod'
import { EditedWhileSavingNotice, Form } from '@/foundation/form/form'
import { type UseFormReturn, useForm } from '@/foundation/form/use-form'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import type { Product } from '../product'
import type { ProductMutations, ProductUpdate } from '../use-product-mutations'

interface EditableCardProps<Values extends Record<string, string | string[]>>
  extends Pick<ProductMutations, 'updateProduct'> {
  title: string
  description: string
  editLabel: string
  saveLabel: string
  product: Product
  valuesOf: (product: Product) => Values
  schema: ZodType<Values, Values>
  /** Builds the request body: the whole product with the edited values. */
  updateOf: (product: Product, values: Values) => ProductUpdate
  /** Renders the stored values, or the fields to edit them when there is a `form`. */
  children: (values: Values, form?: UseFormReturn<Values>) => ReactNode
}

/** A card that shows some fields of a product. A click on "Edit" turns them into a form. */
export function EditableCard<Values extends Record<string, string | string[]>>(props: EditableCardProps<Values>) {
  const { title, description, editLabel, product, valuesOf, children } = props
  const { canWrite } = useRights()
  const [isEditing, setEditing] = useState<boolean>()
  return (
    <Card>
      <CardHeader className="flex-row flex-wrap items-start justify-between gap-x-4 gap-y-2">
        <div className="min-w-0 flex-1 basis-60">
          <CardTitle>{title}</CardTitle>
          <CardDescription>{description}</CardDescription>
        </div>
        {canWrite && !isEditing && (
          // After an edit the focus returns to this button.
          <Button type="button" variant="outline" autoFocus={isEditing === false} onClick={() => setEditing(true)}>
            <Pencil />
            {editLabel}
          </Button>
        )}
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        {isEditing ? <EditForm {...props} onClose={() => setEditing(false)} /> : children(valuesOf(product))}
      </CardContent>
    </Card>
  )
}

/** Keeps the user's edits when another user, or another card, changes the product. */
function EditForm<Values extends Record<string, string | string[]>>(
  props: EditableCardProps<Values> & { onClose: () => void },
) {
  const { saveLabel, product, valuesOf, schema, updateOf, updateProduct, children, onClose } = props
  const { t } = useTexts('product-catalog')
  const form = useForm(schema, valuesOf(product), { validateOnChange: true })
  const save = (_: Values, merge: (stored: Values) => Values) =>
    updateProduct.mutateAsync({ product, buildUpdate: (stored) => updateOf(stored, merge(valuesOf(stored))) })
  return (
    <Form form={form} whileSaving="editable" onSubmit={save} onSaved={onClose}>
      {children(form.values, form)}
      {form.changedByOthers && !form.isSaving && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          {t('overview.changedMeanwhile')}
        </Alert>
      )}
      <div className="flex flex-wrap justify-end gap-2 border-border border-t pt-4">
        <EditedWhileSavingNotice />
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={onClose}>
          {t('actions.cancel')}
        </Button>
        <Button type="submit" disabled={!form.isDirty || !form.isValid} loading={form.isSaving}>
          {saveLabel}
        </Button>
      </div>
    </Form>
  )
}
