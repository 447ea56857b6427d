import { Link2 } from 'lucide-react'
import { use } from 'react'
import { MarkdownActionsContext } from './markdown-actions'

export function WikilinkChip({ target }: { target: string }) {
  const { onWikilinkClick } = use(MarkdownActionsContext)
  const content = (
    <>
      <Link2 aria-hidden />
      {target}
    </>
  )
  if (!onWikilinkClick) return <span className="md-chip wikilink">{content}</span>
  return (
    <button type="button" className="md-chip wikilink" onClick={() => onWikilinkClick(target)}>
      {content}
    </button>
  )
}
