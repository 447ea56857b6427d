/** The roles that a team can have. Their texts are the same in every language. */
export const SUMMON_ROLE_GROUPS: SummonRoleGroup[] = [
  {
    id: 'leadership',
    heading: 'Nhóm lãnh đạo',
    roles: [
      { role_key: 'ceo', label: 'CEO', hint: 'Chiến lược, ưu tiên, quyết định' },
      { role_key: 'cto', label: 'CTO', hint: 'Kiến trúc, kỹ thuật, delivery' },
      { role_key: 'coo', label: 'COO', hint: 'Vận hành, SOP, quy trình' },
      { role_key: 'pm', label: 'PM', hint: 'Spec, backlog, ưu tiên sản phẩm' },
    ],
  },
  {
    id: 'growth',
    heading: 'Nhóm tăng trưởng',
    roles: [
      { role_key: 'marketing', label: 'Marketing', hint: 'Funnel, chiến dịch, KPI' },
      { role_key: 'content', label: 'Content', hint: 'Outline, viết, SEO' },
      { role_key: 'ads', label: 'Ads', hint: 'Quảng cáo, tối ưu ngân sách' },
      { role_key: 'sales', label: 'Sales', hint: 'Pipeline, xử lý từ chối, chốt lead' },
    ],
  },
  {
    id: 'support',
    heading: 'Nhóm hậu cần',
    roles: [
      { role_key: 'cskh', label: 'CSKH', hint: 'Phản hồi, triage, escalation' },
      { role_key: 'assistant', label: 'Trợ lý cá nhân', hint: 'Điều phối, lịch làm việc, tác vụ' },
      { role_key: 'accountant', label: 'Kế toán', hint: 'Đối soát, báo cáo, ghi nhận' },
    ],
  },
  {
    id: 'platform',
    heading: 'Nhóm nền tảng',
    roles: [
      { role_key: 'rnd', label: 'RnD', hint: 'Nghiên cứu, thử nghiệm, phân tích' },
      { role_key: 'data', label: 'Data', hint: 'Dashboard, insight, phân tích dữ liệu' },
      { role_key: 'qa', label: 'QA', hint: 'Test plan, bug triage, release check' },
      { role_key: 'legal', label: 'Legal', hint: 'Hợp đồng, tuân thủ, chính sách' },
      { role_key: 'hr', label: 'HR', hint: 'Tuyển dụng, onboarding, review' },
    ],
  },
]

export const SUMMON_ROLE_KEYS = SUMMON_ROLE_GROUPS.flatMap(({ roles }) => roles.map(({ role_key }) => role_key))

interface SummonRoleGroup {
  id: string
  heading: string
  roles: SummonRole[]
}

export interface SummonRole {
  role_key: string
  label: string
  hint: string
}
