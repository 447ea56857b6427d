import { type ReactNode, use } from 'react'
import { ReferencesContext } from '../parser/references'
import { MarkdownImage } from './markdown-image'
import { MarkdownLink } from './markdown-link'

/** A link such as `[text][label]`. Its URL is defined elsewhere in the text, perhaps in a part yet to arrive. */
export function ReferencedLink(props: { identifier: string; name?: string; children: ReactNode }) {
  const definition = use(ReferencesContext).definitions.get(props.identifier)
  return (
    <MarkdownLink url={definition?.url ?? ''} title={definition?.title} name={props.name}>
      {props.children}
    </MarkdownLink>
  )
}

export function ReferencedImage({ identifier, alt }: { identifier: string; alt?: string | null }) {
  const definition = use(ReferencesContext).definitions.get(identifier)
  return <MarkdownImage source={definition?.url ?? ''} alt={alt} title={definition?.title} />
}
