import type { ReactNode } from 'react'
import { Button, type ButtonLook } from './button'

interface DecisionButtonsProps {
  approveLabel: string
  denyLabel: string
  onApprove: () => unknown
  onDeny: () => unknown
  size?: ButtonLook['size']
  loading?: boolean
  /** Further buttons to approve, between the two. */
  children?: ReactNode
}

/** The buttons to approve or deny a request. */
export function DecisionButtons({
  approveLabel,
  denyLabel,
  onApprove,
  onDeny,
  children,
  ...look
}: DecisionButtonsProps) {
  return (
    <>
      <Button type="button" {...look} onClick={onApprove}>
        {approveLabel}
      </Button>
      {children}
      <Button type="button" variant="ghost" className="text-danger" {...look} onClick={onDeny}>
        {denyLabel}
      </Button>
    </>
  )
}
