import { Folder } from 'lucide-react'
import { useId, useState } from 'react'
import { getOwn } from '@/foundation/data/is-equal'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { ScrollArea } from '@/foundation/ui/scroll-area'
import { listFolderPickerItems, normalizeWorkspacePath, type WorkspacePickerItem } from '../workspace-picker-items'
import { PickerItemText } from './picker-item-text'
import type { WorkspaceChoice } from './use-workspace-selection'

interface WorkspaceFolderProps {
  path: string
  choice: WorkspaceChoice
  disabled: boolean
}

/** The files of a selected folder, with a checkbox for each. */
export function WorkspaceFolder({ path, choice, disabled }: WorkspaceFolderProps) {
  const { t } = useTexts('common')
  const [isOpen, setOpen] = useState(true)
  const items = listFolderPickerItems(choice.entries, path, { disableUnsupportedFiles: true })
  const checkedPaths = getOwn(choice.checkedFiles, path) ?? []
  const available = items.filter((item) => !item.disabled).length
  return (
    <section className="rounded-lg border border-border">
      <div className="flex items-center gap-2.5 py-1.5 pr-1.5 pl-3">
        <Folder aria-hidden className="size-4 shrink-0 text-muted-foreground" />
        <div className="min-w-0 flex-1">
          <h3 className="truncate font-medium">{path}</h3>
          <p className="text-muted-foreground text-xs">
            {t('workspacePicker.folderCount', { selected: checkedPaths.length, available })}
          </p>
        </div>
        <Button type="button" variant="ghost" size="sm" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {isOpen ? t('workspacePicker.collapse') : t('workspacePicker.expand')}
        </Button>
      </div>
      {isOpen && items.length === 0 && (
        <p className="border-border border-t px-3 py-4 text-muted-foreground">{t('workspacePicker.emptyFolder')}</p>
      )}
      {isOpen && items.length > 0 && (
        <ScrollArea className="max-h-56 border-border border-t">
          <ul className="p-1">
            {items.map((item) => (
              <FolderFile
                key={item.id}
                item={item}
                isChecked={checkedPaths.includes(item.path)}
                isSelectedElsewhere={choice.files.some((file) => normalizeWorkspacePath(file.path) === item.path)}
                disabled={disabled}
                onCheckedChange={(isChecked) => choice.setChecked(path, item.path, isChecked)}
              />
            ))}
          </ul>
        </ScrollArea>
      )}
    </section>
  )
}

interface FolderFileProps {
  item: WorkspacePickerItem
  isChecked: boolean
  /** The file is already selected in another way. */
  isSelectedElsewhere: boolean
  disabled: boolean
  onCheckedChange: (isTicked: boolean) => void
}

function FolderFile({ item, isChecked, isSelectedElsewhere, disabled, onCheckedChange }: FolderFileProps) {
  const { t } = useTexts('common')
  const id = useId()
  return (
    <li className="flex items-center gap-2.5 rounded-md px-2 hover:bg-muted">
      <Checkbox
        id={id}
        checked={isChecked}
        disabled={item.disabled || disabled}
        onCheckedChange={onCheckedChange}
        aria-label={item.label}
      />
      <label htmlFor={id} className="flex min-w-0 flex-1 py-1.5">
        <PickerItemText
          item={item}
          note={isSelectedElsewhere && !isChecked ? t('workspacePicker.alsoSelectedElsewhere') : undefined}
        />
      </label>
    </li>
  )
}
