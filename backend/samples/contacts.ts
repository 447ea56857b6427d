import type { Contact } from '@/foundation/people/contact'
import { samplePerson } from './customers'

export function lotusContacts(): Contact[] {
  return [
    contact('1', 'zalo:8801234567890', 'Nguyễn Thị Mai', 'zalo_oa', 2),
    contact('2', 'zalo:8809876543210', 'Trần Quốc Bảo', 'zalo_oa', 9),
    contact('3', 'zalo:8805550001111', 'Phạm Ngọc Lan', 'zalo_personal', 27),
    contact('4', 'facebook:24680135791', 'Lê Minh Đức', 'facebook', 1),
    contact('5', 'facebook:24680135792', 'Hoàng Anh Thư', 'facebook', 50),
    { ...contact('6', '386246614', 'Vũ Gia Huy', 'telegram', 5), username: 'giahuy' },
    { ...contact('7', '386246615', '', 'telegram', 73), username: 'coffee_an' },
    { ...contact('8', '-1001482236', 'Ca sáng – Quận 1', 'telegram', 0.5), contact_type: 'group' },
    { ...contact('9', '-1001482237', 'Pha chế', 'telegram', 12), contact_type: 'group' },
    { ...contact('10', '-1001482237', 'Công thức mới', 'telegram', 14), contact_type: 'topic', thread_id: '42' },
    { ...contact('11', '386246616', 'Oscar', 'telegram', 3), username: 'oscar_ops', merged_id: 'user-operator' },
    { ...contact('12', 'zalo:8807770002222', 'Anh Oscar', 'zalo_personal', 8), merged_id: 'user-operator' },
    { ...contact('13', 'U02LOTUS7', 'Adam', 'slack', 0), last_seen_at: undefined },
    ...Array.from({ length: 32 }, (_, index) => {
      const channel = index % 3 ? 'zalo_oa' : 'facebook'
      const id = `${channel.split('_')[0]}:${24_680_200_000 + index * 7919}`
      return contact(String(14 + index), id, samplePerson(index).name, channel, 60 + index * 11)
    }),
  ]
}

function contact(id: string, sender_id: string, name: string, channel_type: string, hoursAgo: number): Contact {
  return {
    id: `contact-${id}`,
    sender_id,
    display_name: name,
    channel_type,
    contact_type: 'user',
    last_seen_at: new Date(Date.now() - hoursAgo * 3_600_000).toISOString(),
  }
}
