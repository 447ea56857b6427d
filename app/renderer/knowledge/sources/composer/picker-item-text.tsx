import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { KNOWLEDGE_MAX_FILE_BYTES, type WorkspacePickerItem } from '../workspace-picker-items'

/** The name, path and size of a file or folder, and why it can't be selected. */
export function PickerItemText({ item, note }: { item: WorkspacePickerItem; note?: string }) {
  const { t } = useTexts('common')
  const reason =
    item.disabledReason === 'oversize'
      ? t('workspacePicker.oversize', { size: formatFileSize(KNOWLEDGE_MAX_FILE_BYTES) })
      : item.disabledReason && t('workspacePicker.unsupportedType')
  return (
    <span className="flex min-w-0 flex-1 flex-col">
      <span className="truncate font-medium">{item.label}</span>
      <span className="truncate text-muted-foreground text-xs">
        {[item.path, !item.isDirectory && formatFileSize(item.size), reason, note].filter(Boolean).join(' · ')}
      </span>
    </span>
  )
}
