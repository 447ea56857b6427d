import { LongText } from '@/markdown/long-text'

export function PlainText({ text }: { text: string }) {
  return (
    <pre className="wrap-anywhere whitespace-pre-wrap font-mono text-sm">
      <LongText text={text} wraps />
    </pre>
  )
}
