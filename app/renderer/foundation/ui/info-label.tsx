import { Info } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Label } from './label'
import { Tooltip, TooltipContent, TooltipTrigger } from './tooltip'

interface InfoLabelProps {
  /** The control's id. */
  field: string | undefined
  /** The control is a group of several, which names the label by `aria-labelledby`: the id with "-label". */
  group?: boolean
  required?: boolean
  /** Behind an icon. The control names it in its `aria-describedby`, which `notesOf` gives. */
  tip?: string
  children: ReactNode
}

/** The label of a field, which may have an explanation: opened by pointing, by touch, and by coming to the field by Tab. */
export function InfoLabel({ field, group, required, tip, children }: InfoLabelProps) {
  const label = (
    <Label required={required} {...(group ? { id: `${field}-label` } : { htmlFor: field })}>
      {children}
    </Label>
  )
  if (!tip) return label
  return (
    <div className="flex items-center gap-1">
      {label}
      <Tip field={field}>{tip}</Tip>
    </div>
  )
}

/** What describes a control: its error or hint, and the tip of its label. */
export function notesOf(id: string, { error, hint, tip }: { error?: string; hint?: ReactNode; tip?: string }) {
  return [(error || hint) && `${id}-note`, tip && `${id}-tip`].filter(Boolean).join(' ') || undefined
}

function Tip({ field, children }: { field: string | undefined; children: string }) {
  const id = `${field}-tip`
  const [open, setOpen] = useState(false)
  const isTouched = useRef(false)

  useEffect(() => {
    const follow = ({ key, type, target }: KeyboardEvent) =>
      setOpen(
        type === 'keyup' &&
          key === 'Tab' &&
          target instanceof Element &&
          !!target.closest(`[id="${field}"], [aria-describedby~="${id}"]`),
      )
    window.addEventListener('keyup', follow)
    window.addEventListener('keydown', follow, true)
    return () => {
      window.removeEventListener('keyup', follow)
      window.removeEventListener('keydown', follow, true)
    }
  }, [field, id])

  return (
    <>
      <Tooltip
        open={open}
        onOpenChange={(next, { reason }) => (next || !isTouched.current || reason !== 'trigger-hover') && setOpen(next)}
      >
        <TooltipTrigger
          delay={150}
          closeOnClick={false}
          // A finger that is lifted hasn't left.
          onPointerDown={({ pointerType }) => {
            isTouched.current = pointerType === 'touch'
          }}
          onClick={() => setOpen(true)}
          render={<span aria-hidden />}
          className="relative flex size-4 items-center justify-center rounded-full text-muted-foreground transition-colors after:absolute after:-inset-1.5 hover:text-foreground pointer-coarse:after:-inset-3.5"
        >
          <Info className="size-3.5" />
        </TooltipTrigger>
        {/* It may cover a field. */}
        <TooltipContent id={id} className="max-w-64" onClick={() => setOpen(false)}>
          {children}
        </TooltipContent>
      </Tooltip>
      {!open && (
        <span hidden id={id}>
          {children}
        </span>
      )}
    </>
  )
}
