import { Trash2 } from 'lucide-react'
import type { ResolveContact } from '@/foundation/people/contact'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { LocalTime } from '@/foundation/ui/local-time'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { PairedDevice } from '../use-pairings'

interface DeviceTableProps {
  devices: PairedDevice[]
  resolve: ResolveContact
  onDisconnect: (device: PairedDevice) => void
}

export function DeviceTable({ devices, resolve, onDisconnect }: DeviceTableProps) {
  const { t } = useTexts('nodes')
  return (
    <section className="flex flex-col gap-2">
      <h2 className="font-semibold text-base">{t('paired.title', { count: devices.length })}</h2>
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>{t('paired.channel')}</TableHead>
            <TableHead>{t('paired.senderId')}</TableHead>
            <TableHead>{t('paired.connected')}</TableHead>
            <TableHead>{t('paired.approvedBy')}</TableHead>
            <TableHead actions>{t('paired.actions')}</TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {devices.map((device) => (
            <TableRow key={JSON.stringify([device.channel, device.sender_id])}>
              <TableCell>
                <Badge variant="outline">{device.channel}</Badge>
              </TableCell>
              <TableCell main>
                <span className="wrap-anywhere font-medium" title={device.sender_id}>
                  {formatUserLabel(device.sender_id, resolve)}
                </span>
              </TableCell>
              <TableCell className="text-muted-foreground">
                <LocalTime date={device.paired_at} form="dateTime" zone="system" />
              </TableCell>
              <TableCell className="wrap-anywhere text-muted-foreground">
                {formatUserLabel(device.paired_by, resolve) || '--'}
              </TableCell>
              <TableActions>
                <Button type="button" size="sm" variant="ghost" onClick={() => onDisconnect(device)}>
                  <Trash2 />
                  {t('paired.disconnect')}
                </Button>
              </TableActions>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </section>
  )
}
