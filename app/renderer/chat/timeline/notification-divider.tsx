export function NotificationDivider({ text }: { text: string }) {
  return (
    <div className="flex items-center gap-3 py-1 text-muted-foreground text-sm">
      <hr className="min-w-4 flex-1 border-border" />
      <p className="wrap-anywhere max-w-[80%] text-balance text-center">{text}</p>
      <hr className="min-w-4 flex-1 border-border" />
    </div>
  )
}
