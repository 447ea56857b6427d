import { Tag } from 'lucide-react'
import { TextAreaField, TextField } from '@/foundation/form/fields'
import { TagsField } from '@/foundation/form/tags-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { DescriptionField } from '../fields/description-field'
import type { Product } from '../product'
import type { ProductMutations } from '../use-product-mutations'
import { EditableCard } from './editable-card'
import { notesOf, notesSchema, notesUpdate } from './notes'
import { StoredList, StoredText } from './stored-text'

interface ProductNotesTabProps extends Pick<ProductMutations, 'updateProduct'> {
  product: Product
}

/** The notes of a product: for the staff, for printed orders and for customers. */
export function ProductNotesTab({ product, updateProduct }: ProductNotesTabProps) {
  const { t } = useTexts('product-catalog')
  return (
    <EditableCard
      title={t('notesTab.title')}
      description={t('notesTab.desc')}
      editLabel={t('notesTab.edit')}
      saveLabel={t('notesTab.save')}
      product={product}
      valuesOf={notesOf}
      schema={notesSchema}
      updateOf={notesUpdate}
      updateProduct={updateProduct}
    >
      {(values, form) =>
        form ? (
          <>
            <TextAreaField
              {...form.field('note')}
              label={t('fields.internalNote')}
              hint={t('create.internalNoteHint')}
              placeholder={t('notesTab.notePlaceholder')}
              rows={4}
              autoFocus
            />
            <TextAreaField
              {...form.field('note_product')}
              label={t('fields.printNote')}
              hint={t('create.printNoteHint')}
              placeholder={t('notesTab.printNotePlaceholder')}
              rows={4}
            />
            <TagsField {...form.field('tags')} label={t('create.tags')} placeholder={t('notesTab.tagsPlaceholder')} />
            <TextField
              {...form.field('keyword')}
              label={t('fields.keyword')}
              placeholder={t('notesTab.keywordPlaceholder')}
            />
            <DescriptionField {...form.field('description')} rows={4} />
          </>
        ) : (
          <>
            <StoredText
              label={t('fields.internalNote')}
              hint={t('create.internalNoteHint')}
              text={values.note}
              empty={t('notesTab.noNote')}
            />
            <StoredText
              label={t('fields.printNote')}
              hint={t('create.printNoteHint')}
              text={values.note_product}
              empty={t('notesTab.noPrintNote')}
            />
            <StoredList label={t('create.tags')} entries={values.tags} empty={t('notesTab.noTags')} icon={<Tag />} />
            <StoredText label={t('fields.keyword')} text={values.keyword} empty={t('notesTab.noKeyword')} />
            <StoredText label={t('fields.description')} text={values.description} empty={t('notesTab.noDescription')} />
          </>
        )
      }
    </EditableCard>
  )
}
