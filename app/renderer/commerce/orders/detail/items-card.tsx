import { formatMinorMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { FactsCard } from '@/foundation/ui/facts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { Order } from '../use-orders'

export function ItemsCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const items = order.items ?? []
  const money = (amount: number) => formatMinorMoney(amount, order.currency)
  return (
    <FactsCard title={`${t('table.items')} (${items.length})`}>
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>{t('form.selectProduct')}</TableHead>
            <TableHead className="text-right">{t('form.quantity')}</TableHead>
            <TableHead className="text-right">{t('form.unitPrice')}</TableHead>
            <TableHead className="text-right">{t('form.lineDiscount')}</TableHead>
            <TableHead className="text-right">{t('form.lineTotal')}</TableHead>
          </TableRow>
        </TableHeader>
        <TableBody className="tabular-nums">
          {items.map((item, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: several lines can have the same variant, and only the server reorders them
            <TableRow key={`${item.variant_id}-${index}`}>
              <TableCell className="min-w-40">
                <span className="wrap-anywhere font-medium">{item.product_name || item.product_id}</span>
                {item.variant_sku && (
                  <span className="block text-muted-foreground text-xs">SKU: {item.variant_sku}</span>
                )}
              </TableCell>
              <TableCell className="text-right">{item.quantity}</TableCell>
              <TableCell className="whitespace-nowrap text-right">{money(item.unit_price)}</TableCell>
              <TableCell className="whitespace-nowrap text-right">
                {item.discount > 0 ? `-${money(item.discount)}` : '0'}
              </TableCell>
              <TableCell className="whitespace-nowrap text-right font-medium">
                {money(item.total ?? item.quantity * item.unit_price - item.discount)}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </FactsCard>
  )
}
