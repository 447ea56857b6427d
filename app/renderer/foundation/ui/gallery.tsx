/**
 * Shows all components in their states, at /kit.html of the development server. It isn't part of the production build.
 */
import { TIME_FORMATS, type TimeFormat } from '../format/dates'
import { createTextFilter } from '../format/text-search'
import { LocalTime } from './local-time'
import './theme.css'
import { QueryClientProvider, useQuery } from '@tanstack/react-query'
import {
  Bot,
  CircleAlert,
  Copy,
  Ellipsis,
  Inbox,
  Info,
  LayoutGrid,
  List,
  Pencil,
  Plus,
  Settings,
  Trash2,
} from 'lucide-react'
import {
  Activity,
  type ComponentProps,
  type ReactNode,
  StrictMode,
  Suspense,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { createRoot } from 'react-dom/client'
import { queryClient } from '../cache/query-client'
import { ClientsContext } from '../connection/clients'
import type { HttpClient } from '../connection/http-client'
import { toast } from '../session/toast-store'
import { translatorReady } from '../texts/translator'
import { Alert, AlertDescription, AlertTitle } from './alert'
import { Badge, type BadgeVariant } from './badge'
import { Button } from './button'
import { Card, CardContent, CardDescription, CardFooter, CardHeader, CardTitle } from './card'
import { Checkbox } from './checkbox'
import { cn } from './cn'
import { Combobox } from './combobox'
import { ConfigGroupHeader } from './config-group-header'
import { ConfirmDeleteDialog } from './confirm-delete-dialog'
import { ConfirmDialog } from './confirm-dialog'
import { CopyButton } from './copy-button'
import { DataState } from './data-state'
import { DetailSkeleton } from './detail-skeleton'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogPrimitiveClose,
  DialogPrimitiveTitle,
  DialogTitle,
} from './dialog'
import { Drawer } from './drawer'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from './dropdown-menu'
import { EmptyState } from './empty-state'
import { FormField } from './form-field'
import { RecordExamples } from './gallery-records'
import { ignoreGhostClicks } from './ghost-clicks'
import { IconButton } from './icon-button'
import { Input } from './input'
import { Label } from './label'
import { PageHeader } from './page-header'
import { Pagination } from './pagination'
import { Popover, PopoverContent, PopoverTrigger } from './popover'
import { ProgressStepList } from './progress-step-list'
import { RadioGroup, RadioGroupItem } from './radio-group'
import { RefreshButton } from './refresh-button'
import { ScrollArea } from './scroll-area'
import { SearchInput } from './search-input'
import { SegmentedControl } from './segmented-control'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from './select'
import { SheetContent } from './sheet'
import { CardSkeleton, RowListSkeleton, TableSkeleton } from './skeleton'
import { Slider } from './slider'
import { StatusBadge } from './status-badge'
import { StickySaveBar } from './sticky-save-bar'
import { Switch } from './switch'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from './table'
import { Tabs, TabsContent, TabsList, TabsTrigger } from './tabs'
import { Textarea } from './textarea'
import { Toaster } from './toaster'
import { TONE_BADGE_CLASSES, TONE_DOT_CLASSES, type Tone } from './tone'
import { TooltipProvider } from './tooltip'
import { UserPickerCombobox } from './user-picker-combobox'
import { ViewSwitch } from './view-switch'

const MODELS = [
  { value: 'lotus-large', label: 'Lotus Large (200k tokens)', displayLabel: 'Lotus Large' },
  { value: 'lotus-small', label: 'Lotus Small' },
  { value: 'river-3', label: 'River 3' },
  ...Array.from({ length: 30 }, (_, index) => ({ value: `preview-${index + 1}`, label: `Preview ${index + 1}` })),
]

const PARAGRAPHS = Array.from(
  { length: 30 },
  (_, index) => `${index + 1}. The agent answers customers in their own language and hands over when asked.`,
)

function Gallery() {
  return (
    <TooltipProvider>
      <main className="mx-auto flex max-w-6xl flex-col gap-8 px-4 py-6 sm:px-8">
        <PageHeader
          title="Controls"
          description="Every control of the dashboard in its states. Hơn 1.250.000 ₫ mỗi tháng."
          actions={
            <>
              <ThemeButton />
              <Button>
                <Plus /> New agent
              </Button>
            </>
          }
        />
        <Buttons />
        <Fields />
        <Choices />
        <BadgesAndNotices />
        <TimeFormats />
        <Popups />
        <Dialogs />
        <Section title="Records" className="flex-col items-stretch gap-5">
          <RecordExamples />
        </Section>
        <Lists />
        <States />
        <Skeletons />
        <StickySaveBar unsaved={['Name', 'Model']} saveFailed onSave={() => toast.success('Saved')} />
      </main>
      <Toaster />
    </TooltipProvider>
  )
}

function Section({ title, className, children }: { title: string; className?: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-3">
      <ConfigGroupHeader title={title} />
      <div className={cn('flex flex-wrap items-center gap-3', className)}>{children}</div>
    </section>
  )
}

function Buttons() {
  const [refreshing, setRefreshing] = useState(false)
  return (
    <Section title="Buttons">
      <Button>Default</Button>
      <Button variant="secondary">Secondary</Button>
      <Button variant="outline">Outline</Button>
      <Button variant="ghost">Ghost</Button>
      <Button variant="destructive">
        <Trash2 /> Delete
      </Button>
      <Button variant="link">Link</Button>
      <Button disabled>Disabled</Button>
      <Button size="lg">Large</Button>
      <Button size="sm" variant="outline">
        <Copy /> Small
      </Button>
      <Button size="xs" variant="outline">
        Extra small
      </Button>
      <Button size="icon" variant="outline" aria-label="Settings">
        <Settings />
      </Button>
      <Button size="icon-xs" variant="ghost" aria-label="Edit">
        <Pencil />
      </Button>
      <CopyButton value="TVM-2214" label="Copy code" />
      <CopyButton value="12 Trần Phú" copied="It's yours">
        Copy address
      </CopyButton>
      <RefreshButton
        refreshing={refreshing}
        onClick={() => {
          setRefreshing(true)
          setTimeout(() => setRefreshing(false), 50)
        }}
      />
    </Section>
  )
}

function Fields() {
  const [model, setModel] = useState('lotus-large')
  const [fixed, setFixed] = useState('river-3')
  const [language, setLanguage] = useState('')
  return (
    <Section title="Fields" className="grid items-start gap-4 sm:grid-cols-2 lg:grid-cols-3">
      <FormField id="name" label="Name">
        <Input id="name" placeholder="e.g. Support agent" />
      </FormField>
      <FormField id="wrong" label="Wrong" error="Enter an address that begins with https://">
        <Input id="wrong" aria-invalid defaultValue="not an address" aria-describedby="wrong-note" />
      </FormField>
      <FormField id="off" label="Disabled">
        <Input id="off" disabled defaultValue="lotus-coffee" />
      </FormField>
      <FormField id="model" label="Model" tip="Model ID to use. Typed text is used as it stands.">
        <Combobox id="model" value={model} onChange={setModel} options={MODELS} placeholder="Select or type a model" />
      </FormField>
      <FormField id="fixed" label="Only known models">
        <Combobox
          id="fixed"
          value={fixed}
          onChange={setFixed}
          options={MODELS}
          allowCustom={false}
          emptyText="No such model"
        />
      </FormField>
      <FormField id="person" label="Person">
        <PersonField id="person" />
      </FormField>
      <FormField id="language" label="Language">
        <LanguageSelect id="language" value={language} onChange={setLanguage} />
      </FormField>
      <FormField id="file" label="File">
        <Input id="file" type="file" />
      </FormField>
      <FormField id="notes" label="Notes">
        <Textarea id="notes" rows={3} placeholder="Anything the agent should know" />
      </FormField>
      <FormField id="read-only" label="Read-only">
        <Input id="read-only" readOnly defaultValue="agent:lotus:web" />
      </FormField>
    </Section>
  )
}

/** Simulates a server that finds people by name, but not by id. */
const clients = {
  http: {
    get: async (_path: string, { q = '' }: { q?: string }) => ({
      results: [
        { id: '4711', display_name: 'Lan Nguyễn', source: 'contact', channel_type: 'zalo' },
        { id: '4712', display_name: 'Minh Trần', source: 'tenant_user' },
      ].filter((person) => createTextFilter(q)(person.display_name)),
    }),
  } as unknown as HttpClient,
} as ComponentProps<typeof ClientsContext>['value']

function PersonField({ id }: { id: string }) {
  const [person, setPerson] = useState('')
  return (
    <ClientsContext value={clients}>
      <UserPickerCombobox id={id} value={person} onChange={setPerson} placeholder="Search contacts or type ID..." />
    </ClientsContext>
  )
}

function LanguageSelect({ id, value, onChange }: { id: string; value: string; onChange: (value: string) => void }) {
  return (
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger id={id}>
        <SelectValue placeholder="Choose a language" />
      </SelectTrigger>
      <SelectContent>
        <SelectItem value="en">English</SelectItem>
        <SelectItem value="vi">Tiếng Việt</SelectItem>
        <SelectItem value="fr" disabled>
          Français
        </SelectItem>
      </SelectContent>
    </Select>
  )
}

function Choices() {
  const [on, setOn] = useState(true)
  const [ticked, setTicked] = useState(true)
  const [scope, setScope] = useState('team')
  const [temperature, setTemperature] = useState(0.7)
  return (
    <Section title="Choices" className="gap-x-8">
      <div className="flex items-center gap-2">
        <Switch id="enabled" checked={on} onCheckedChange={setOn} />
        <Label htmlFor="enabled">Enabled</Label>
      </div>
      <Switch size="sm" checked={on} onCheckedChange={setOn} aria-label="Small switch" />
      <Switch disabled checked aria-label="Disabled switch" />
      <div className="flex items-center gap-2">
        <Checkbox id="ticked" checked={ticked} onCheckedChange={setTicked} />
        <Label htmlFor="ticked">Ticked</Label>
      </div>
      <Checkbox indeterminate aria-label="Some" />
      <Checkbox disabled aria-label="Disabled box" />
      <RadioGroup value={scope} onValueChange={setScope} aria-label="Scope" className="flex-row gap-4">
        {['team', 'workspace'].map((one) => (
          <div key={one} className="flex items-center gap-2">
            <RadioGroupItem id={one} value={one} />
            <Label htmlFor={one}>{one}</Label>
          </div>
        ))}
      </RadioGroup>
      <div className="flex w-56 items-center gap-3">
        <Slider
          value={temperature}
          onValueChange={setTemperature}
          min={0}
          max={1}
          step={0.01}
          aria-label="Temperature"
        />
        <span className="text-sm tabular-nums">{temperature.toFixed(2)}</span>
      </div>
    </Section>
  )
}

function TimeFormats() {
  return (
    <Section title="Time formats" className="gap-x-8">
      {(Object.keys(TIME_FORMATS) as TimeFormat[]).map((form) => (
        <p key={form} className="text-sm">
          <span className="text-muted-foreground">{form}</span> <LocalTime date={THREE_HOURS_AGO} form={form} />
        </p>
      ))}
    </Section>
  )
}

const THREE_HOURS_AGO = Date.now() - 3 * 3_600_000

function BadgesAndNotices() {
  const badges: BadgeVariant[] = [
    'default',
    'secondary',
    'destructive',
    'outline',
    'ghost',
    'link',
    'success',
    'warning',
    'info',
  ]
  return (
    <>
      <Section title="Badges">
        {badges.map((variant) => (
          <Badge key={variant} variant={variant}>
            {variant}
          </Badge>
        ))}
        <StatusBadge status="success" label="Connected" />
        <StatusBadge status="warning" label="Waiting" />
        <StatusBadge status="error" label="Failed" />
        <StatusBadge status="info" label="Running" />
        <StatusBadge status="default" label="Disabled" />
      </Section>
      <Section title="Tones" className="grid grid-cols-2 sm:grid-cols-3 lg:grid-cols-6">
        {(Object.keys(TONE_DOT_CLASSES) as Tone[]).map((tone) => (
          <div
            key={tone}
            className={cn('flex items-center gap-2 rounded-lg border px-3 py-2 text-sm', TONE_BADGE_CLASSES[tone])}
          >
            <span className={cn('size-2 rounded-full', TONE_DOT_CLASSES[tone])} />
            {tone}
          </div>
        ))}
      </Section>
      <Section title="Notices" className="grid items-start lg:grid-cols-2">
        <Alert icon={<Info />}>
          <AlertTitle>Two channels share this agent</AlertTitle>
          <AlertDescription>Changes apply to both at once.</AlertDescription>
        </Alert>
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertTitle>The channel is disconnected</AlertTitle>
          <AlertDescription>Its token has expired. Sign in again to receive messages.</AlertDescription>
        </Alert>
        <Alert tone="warning">Only text, without a title</Alert>
        <Alert tone="brand">
          <AlertTitle>Ready to publish</AlertTitle>
        </Alert>
      </Section>
    </>
  )
}

function Popups() {
  const [isAsking, setAsking] = useState(false)
  return (
    <Section title="Floating">
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        title="Move Espresso to the trash?"
        variant="destructive"
        onConfirm={() => setAsking(false)}
      />
      <IconButton variant="outline" label="Copy the key">
        <Copy />
      </IconButton>
      <IconButton label="Delete" disabledReason="The default agent can't be deleted.">
        <Trash2 />
      </IconButton>
      <Popover>
        <PopoverTrigger render={<Button variant="outline" />}>Open popover</PopoverTrigger>
        <PopoverContent>
          <p className="text-sm">A small box next to its button.</p>
        </PopoverContent>
      </Popover>
      <DropdownMenu>
        <DropdownMenuTrigger render={<Button variant="outline" size="icon" aria-label="More actions" />}>
          <Ellipsis />
        </DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuItem onClick={() => toast.success('SKU copied')}>
            <Copy /> Copy SKU
          </DropdownMenuItem>
          <DropdownMenuItem disabled>
            <Pencil /> Publish
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive" onClick={() => setAsking(true)}>
            <Trash2 /> Move to Trash
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <Button variant="outline" onClick={() => toast.success('Agent saved', 'It answers with the new instructions.')}>
        Success toast
      </Button>
      <Button variant="outline" onClick={() => toast.error('Agent not saved', 'failed to fetch')}>
        Error toast
      </Button>
    </Section>
  )
}

function Dialogs() {
  const [open, setOpen] = useState<'form' | 'long' | 'drawer' | 'sheet' | 'confirm' | 'delete' | 'beside' | null>(null)
  const [deleted, setDeleted] = useState(0)
  const [away, setAway] = useState(false)
  const show = (name: typeof open) => (next: boolean) => setOpen(next ? name : null)

  return (
    <Section title="Dialogs">
      <Button variant="outline" onClick={() => setOpen('form')}>
        Form dialog
      </Button>
      <Button variant="outline" onClick={() => setOpen('long')}>
        Long dialog
      </Button>
      <Button variant="outline" onClick={() => setOpen('drawer')}>
        Drawer
      </Button>
      <Button variant="outline" onClick={() => setOpen('sheet')}>
        Sheet
      </Button>
      <Button variant="outline" onClick={() => setOpen('confirm')}>
        Confirm
      </Button>
      <Button variant="outline" onClick={() => setOpen('delete')}>
        Confirm delete
      </Button>
      <span className="text-muted-foreground text-sm">deleted {deleted}</span>

      <Activity mode={away ? 'hidden' : 'visible'}>
        <FormDialog
          open={open === 'form'}
          onOpenChange={show('form')}
          onLeave={() => {
            setAway(true)
            setTimeout(() => setAway(false), 1500)
          }}
        />
      </Activity>
      <Dialog open={open === 'long'} onOpenChange={show('long')}>
        <DialogContent className="max-w-2xl">
          <DialogHeader>
            <DialogTitle>Long text</DialogTitle>
            <DialogDescription>Heading and buttons stay while the text scrolls.</DialogDescription>
          </DialogHeader>
          {PARAGRAPHS.map((text) => (
            <p key={text}>{text}</p>
          ))}
          <DialogFooter>
            <Button onClick={() => setOpen(null)}>Understood</Button>
          </DialogFooter>
        </DialogContent>
      </Dialog>
      <Drawer open={open === 'drawer'} onOpenChange={show('drawer')} className="w-80 p-5">
        <DialogPrimitiveTitle className="font-semibold text-lg">Conversations</DialogPrimitiveTitle>
        <DialogPrimitiveClose render={<Button variant="outline" className="mt-4" />}>Close</DialogPrimitiveClose>
      </Drawer>
      <Dialog open={open === 'sheet'} onOpenChange={show('sheet')}>
        <SheetContent className="max-w-lg">
          <DialogHeader>
            <DialogTitle>House blend</DialogTitle>
            <DialogDescription>A record above the list that it belongs to.</DialogDescription>
          </DialogHeader>
        </SheetContent>
      </Dialog>
      <ConfirmDialog
        open={open === 'confirm'}
        onOpenChange={show('confirm')}
        title="Publish the catalogue?"
        description="Customers see the new prices at once."
        confirmLabel="Publish"
        onConfirm={() => setOpen(null)}
      />
      <ConfirmDeleteDialog
        open={open === 'delete'}
        onOpenChange={show('delete')}
        title="Delete this agent?"
        description="Its conversations stay; its instructions and files are lost."
        confirmValue="Trợ lý Lotus"
        onConfirm={() => {
          setDeleted(deleted + 1)
          setOpen(null)
        }}
      />
    </Section>
  )
}

interface FormDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  onLeave: () => void
}

function FormDialog({ open, onOpenChange, onLeave }: FormDialogProps) {
  const [isAsking, setAsking] = useState(false)
  const [model, setModel] = useState('')
  const [language, setLanguage] = useState('en')
  return (
    <>
      <Dialog open={open} onOpenChange={onOpenChange}>
        <DialogContent>
          <form className="contents" onSubmit={(event) => event.preventDefault()}>
            <DialogHeader>
              <DialogTitle>Create agent</DialogTitle>
              <DialogDescription>It can be changed at any time.</DialogDescription>
            </DialogHeader>
            <FormField id="agent-name" label="Agent name">
              <Input id="agent-name" autoFocus />
            </FormField>
            <FormField id="agent-model" label="Agent model">
              <Combobox id="agent-model" value={model} onChange={setModel} options={MODELS} placeholder="Model" />
            </FormField>
            <FormField id="agent-language" label="Agent language">
              <LanguageSelect id="agent-language" value={language} onChange={setLanguage} />
            </FormField>
            <DialogFooter>
              <Button type="button" variant="ghost" className="mr-auto" onClick={onLeave}>
                Lose connection
              </Button>
              <Button type="button" variant="outline" onClick={() => toast.info('Still typing?')}>
                Toast
              </Button>
              <Button type="button" onClick={() => setAsking(true)}>
                Create
              </Button>
            </DialogFooter>
          </form>
        </DialogContent>
      </Dialog>
      {/* Next to the dialog, not inside it, as on many screens. */}
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        title="Create it without a model?"
        confirmLabel="Create anyway"
        onConfirm={() => setAsking(false)}
      />
    </>
  )
}

function Lists() {
  const [away, setAway] = useState(false)
  const [search, setSearch] = useState('')
  const [view, setView] = useState('grid')
  const [period, setPeriod] = useState('month')
  const [reports, setReports] = useState<string[]>([])
  const [page, setPage] = useState(2)
  const [pageSize, setPageSize] = useState(20)
  return (
    <Section title="Lists" className="flex-col items-stretch">
      <Tabs defaultValue="agents">
        <TabsList>
          <TabsTrigger value="agents">
            <Bot /> Agents
          </TabsTrigger>
          <TabsTrigger value="channels">Channels</TabsTrigger>
          <TabsTrigger value="locked" disabled>
            Locked
          </TabsTrigger>
          <TabsTrigger value="files">Files</TabsTrigger>
        </TabsList>
        <TabsContent value="agents" className="flex flex-col gap-3">
          <div className="flex flex-wrap items-center gap-3">
            <Activity mode={away ? 'hidden' : 'visible'}>
              <SearchInput
                value={search}
                onChange={(text) => {
                  setSearch(text.trim())
                  setReports([...reports, text])
                }}
              />
            </Activity>
            <Button variant="ghost" onClick={() => setAway(!away)}>
              Hide or show search
            </Button>
            <Button variant="ghost" onClick={() => setSearch('from outside')}>
              Set search
            </Button>
            <output className="text-muted-foreground text-sm" aria-label="Reports">
              {JSON.stringify(reports)}
            </output>
            <SegmentedControl
              label="Period"
              value={period}
              onChange={setPeriod}
              choices={[
                { value: 'week', label: '7 days' },
                { value: 'month', label: '30 days' },
                { value: 'year', label: '1 year' },
              ]}
            />
            <ViewSwitch
              label="View"
              value={view}
              onChange={setView}
              views={[
                { view: 'grid', icon: LayoutGrid, label: 'Grid' },
                { view: 'table', icon: List, label: 'Table' },
              ]}
            />
          </div>
          <Table>
            <TableHeader>
              <TableRow>
                <TableHead>Name</TableHead>
                <TableHead>Status</TableHead>
                <TableHead>Last used</TableHead>
                <TableHead className="text-right">Tokens</TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {['Trợ lý Lotus', 'Đặt bàn', 'Kho hàng'].map((name, index) => (
                <TableRow key={name} selected={index === 1}>
                  <TableCell className="font-medium">{name}</TableCell>
                  <TableCell>
                    <StatusBadge status={index === 2 ? 'default' : 'success'} label={index === 2 ? 'Off' : 'Active'} />
                  </TableCell>
                  <TableCell className="text-muted-foreground">{index + 2}m ago</TableCell>
                  <TableCell className="text-right tabular-nums">{(index + 1) * 12480}</TableCell>
                </TableRow>
              ))}
            </TableBody>
          </Table>
          <Pagination
            page={page}
            pageSize={pageSize}
            total={93}
            totalPages={Math.ceil(93 / pageSize)}
            onPageChange={setPage}
            onPageSizeChange={(size) => {
              setPageSize(size)
              setPage(1)
            }}
          />
        </TabsContent>
        <TabsContent value="channels">Three channels</TabsContent>
        <TabsContent value="files">
          <ScrollArea className="h-32 rounded-lg border border-border bg-surface">
            <ul className="p-2 text-sm">
              {PARAGRAPHS.map((text) => (
                <li key={text}>{text}</li>
              ))}
            </ul>
          </ScrollArea>
        </TabsContent>
      </Tabs>
    </Section>
  )
}

function States() {
  const refetch = () => undefined
  return (
    <Section title="Data states" className="grid items-start lg:grid-cols-3">
      <DataState query={{ data: undefined, error: null, refetch }} skeleton={<CardSkeleton />}>
        {() => null}
      </DataState>
      <StaffList />
      <DataState
        query={{ data: [], error: null, refetch }}
        skeleton={<CardSkeleton />}
        isEmpty={(list) => list.length === 0}
        empty={
          <EmptyState
            icon={Inbox}
            title="No conversations yet"
            description="Messages of your customers appear here as soon as a channel is connected."
            action={<Button variant="outline">Connect a channel</Button>}
          />
        }
      >
        {() => null}
      </DataState>
      <Card>
        <CardHeader>
          <CardTitle>Trợ lý Lotus</CardTitle>
          <CardDescription>Answers on Zalo and on the web site</CardDescription>
        </CardHeader>
        <CardContent>1,240 messages this month</CardContent>
        <CardFooter>
          <Button variant="outline" size="sm">
            Open
          </Button>
        </CardFooter>
      </Card>
      <ProgressStepList
        elapsed={75}
        steps={[
          { id: 'a', label: 'Reading files', status: 'done', current: 12, total: 12 },
          { id: 'b', label: 'Writing', status: 'running', current: 4, total: 10 },
          { id: 'c', label: 'Sending', status: 'error', errorMessage: 'The disk is full' },
          { id: 'd', label: 'Cleaning up', status: 'pending' },
        ]}
      />
    </Section>
  )
}

/** Every second attempt to load succeeds. */
function StaffList() {
  const attempts = useRef(0)
  const query = useQuery({
    queryKey: ['staff'],
    queryFn: async () => {
      attempts.current += 1
      if (attempts.current % 2 === 1) throw new Error('The list is being rebuilt')
      return ['Lan', 'Minh']
    },
    retry: false,
  })
  return (
    <div className="flex flex-col gap-3">
      <DataState query={query} skeleton={<CardSkeleton />}>
        {(staff) => (
          <div className="flex items-center justify-between gap-3">
            {staff.join(', ')}
            <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} aria-label="Refresh staff" />
          </div>
        )}
      </DataState>
    </div>
  )
}

function Skeletons() {
  return (
    <Section title="Skeletons" className="grid items-start lg:grid-cols-2">
      <TableSkeleton rows={3} />
      <DetailSkeleton />
      <RowListSkeleton rows={3} />
    </Section>
  )
}

function ThemeButton() {
  const system = window.matchMedia('(prefers-color-scheme: dark)')
  const systemDark = useSyncExternalStore(
    (onChange) => {
      system.addEventListener('change', onChange)
      return () => system.removeEventListener('change', onChange)
    },
    () => system.matches,
  )
  const [inverted, setInverted] = useState(false)
  document.documentElement.classList.toggle('dark', systemDark !== inverted)
  return (
    <Button variant="outline" onClick={() => setInverted(!inverted)}>
      Other theme
    </Button>
  )
}

ignoreGhostClicks()
translatorReady.then(() =>
  createRoot(document.getElementById('root') as HTMLElement).render(
    <StrictMode>
      <Suspense>
        <QueryClientProvider client={queryClient}>
          <Gallery />
        </QueryClientProvider>
      </Suspense>
    </StrictMode>,
  ),
)
