import { Bot, Copy, Download, EyeOff, Pencil, Trash2, Webhook } from 'lucide-react'
import { useState } from 'react'
import { MemoryRouter } from 'react-router'
import { SwitchField } from '@/foundation/form/fields'
import { Button } from './button'
import { ConfirmDialog } from './confirm-dialog'
import { RecordAction, RecordHeader } from './record-header'
import { RowActions } from './row-actions'
import { ListRow, RowList } from './row-list'
import { SettingsRow, SettingsSection } from './settings-row'
import { StatusBadge } from './status-badge'
import { Switch } from './switch'
import { useDialog } from './use-dialog'

/** Examples of lists, record headers and settings for the component gallery. */
export function RecordExamples() {
  return (
    <MemoryRouter>
      <RecordHeader
        backTo="/"
        name="Trợ lý Lotus"
        icon={<Bot className="size-6 text-muted-foreground" />}
        status={<StatusBadge status="error" label="Import failed" />}
        details="lotus-care"
        actions={
          <>
            <RecordAction icon={<Download />} label="Export" />
            <RecordAction variant="destructive-outline" icon={<Trash2 />} label="Delete record" text="Delete" />
          </>
        }
      />
      <Rows />
      <Removable />
      <Settings />
    </MemoryRouter>
  )
}

/** As long as a request on a slow connection. */
const slowly = () => new Promise<void>((resolve) => setTimeout(resolve, 800))

function Rows() {
  const [enabled, setEnabled] = useState(true)
  const [sent, setSent] = useState(0)
  const actions = [
    { label: 'Edit row', icon: Pencil, onSelect: () => setSent(sent + 1) },
    { label: 'Copy row', icon: Copy, onSelect: slowly },
    { label: 'Remove row', icon: Trash2, onSelect: slowly, destructive: true, disabledReason: 'It is in use.' },
  ]
  return (
    <RowList aria-label="Rows">
      <ListRow
        to="/hook"
        icon={<Webhook />}
        title="Report every change of an order to the till system"
        details="post_tool_use"
        actions={
          <>
            <Switch
              className="mr-2"
              aria-label="Slow switch"
              checked={enabled}
              onCheckedChange={async (next) => {
                setSent(sent + 1)
                await slowly()
                setEnabled(next)
              }}
            />
            <RowActions actions={actions} />
          </>
        }
      />
      <ListRow
        to="/approval"
        title="Refund of 1.250.000 ₫"
        status={<StatusBadge status="warning" label="Waiting for you" />}
        facts="2m ago"
        actions={
          <Button
            type="button"
            size="sm"
            onClick={() => {
              setSent(sent + 1)
              return slowly()
            }}
          >
            Approve slowly
          </Button>
        }
      />
      <ListRow title="One line, only read" facts={<output aria-label="Sent">{sent}</output>} />
    </RowList>
  )
}

/** Rows that are removed immediately or after a confirmation. */
function Removable() {
  const [names, setNames] = useState(['Espresso', 'Cà phê sữa', 'Trà sen', 'Bạc xỉu'])
  const removing = useDialog<string>()
  const remove = (name: string) => setNames((all) => all.filter((one) => one !== name))
  return (
    <section>
      <h3 className="mb-2 font-medium">Menu of the day</h3>
      {names.length > 0 && (
        <RowList>
          {names.map((name) => (
            <ListRow
              key={name}
              to="/"
              title={name}
              actions={
                <RowActions
                  actions={[
                    { label: `Hide ${name}`, icon: EyeOff, onSelect: () => remove(name) },
                    { label: `Delete ${name}`, icon: Trash2, onSelect: () => removing.open(name), destructive: true },
                  ]}
                />
              }
            />
          ))}
        </RowList>
      )}
      {removing.subject && (
        <ConfirmDialog
          {...removing.dialog}
          title="Delete it?"
          confirmLabel="Delete drink"
          onConfirm={() => remove(removing.subject ?? '')}
        />
      )}
    </section>
  )
}

function Settings() {
  const [shares, setShares] = useState(false)
  return (
    <SettingsSection title="Sharing" description="Each setting is a row, with lines between them.">
      <SwitchField
        label="Shared memory"
        hint="All users of the agent share what it remembers."
        value={shares}
        onChange={setShares}
      />
      <SettingsRow label="Export" hint="Everything the agent knows, as one file.">
        <Button type="button" variant="outline" size="sm">
          Export
        </Button>
      </SettingsRow>
    </SettingsSection>
  )
}
