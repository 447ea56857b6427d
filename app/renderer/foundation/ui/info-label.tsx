import { Info } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Label } from './label'
import { Tooltip, TooltipContent, TooltipTrigger } from './tooltip'

interface InfoLabelProps {
  /** The id of the control. */
  field: string | undefined
  /** The control is a group of several, which refers to the label by `aria-labelledby="<id>-label"`. */
  group?: boolean
  required?: boolean
  /** An explanation in a tooltip. The control refers to it by its `aria-describedby`, see `notesOf`. */
  tip?: string
  children: ReactNode
}

/**
 * The label of a field, with an optional explanation behind an info icon. It opens on hover, on touch, and when the
 * user reaches the field with the Tab key.
 */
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

/** Returns the `aria-describedby` of a control: the ids of its error or hint and of the tip in its label. */
export function notesOf(id: string, { error, hint, tip }: { error?: string; hint?: ReactNode; tip?: string }) {
  return [(error || hint) && `${id}-note`, tip && `${id}-tip`].filter(Boolean).join(' ') || undefined
}

function Tip({ field, children }: { field: string | undefined; children: string }) {
  const id = `${field}-tip`
  const [open, setOpen] = useState(false)
  const isTouched = useRef(false)

  useEffect(() => {
    // Opens when the Tab key has moved the focus to the field. Any other key closes it.
    const handleKey = ({ key, type, target }: KeyboardEvent) =>
      setOpen(
        type === 'keyup' &&
          key === 'Tab' &&
          target instanceof Element &&
          !!target.closest(`[id="${field}"], [aria-describedby~="${id}"]`),
      )
    window.addEventListener('keyup', handleKey)
    window.addEventListener('keydown', handleKey, true)
    return () => {
      window.removeEventListener('keyup', handleKey)
      window.removeEventListener('keydown', handleKey, true)
    }
  }, [field, id])

  return (
    <>
      <Tooltip
        open={open}
        onOpenChange={(next, { reason }) => {
          // On touch devices, lifting the finger ends the hover. That must not close the tooltip.
          if (!next && isTouched.current && reason === 'trigger-hover') return
          setOpen(next)
        }}
      >
        <TooltipTrigger
          delay={150}
          closeOnClick={false}
          onPointerDown={({ pointerType }) => {
            isTouched.current = pointerType === 'touch'
          }}
          onClick={() => setOpen(true)}
          render={<span aria-hidden />}
          className="relative flex size-4 items-center justify-center rounded-full text-muted-foreground transition-colors after:absolute after:-inset-1.5 hover:text-foreground pointer-coarse:after:-inset-3.5"
        >
          <Info className="size-3.5" />
        </TooltipTrigger>
        {/* A click closes it, because it may cover a field. */}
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
