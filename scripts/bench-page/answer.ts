/** Returns a typical answer of an agent in the given length, with prose, lists, code, tables and formulas. */
export function longAnswer(length: number): string {
  let answer = ''
  for (let part = 1; answer.length < length; part += 1) answer += SECTIONS[part % SECTIONS.length]?.(part)
  return answer.slice(0, length)
}

const SECTIONS: ((part: number) => string)[] = [
  (part) => `## Step ${part}: look at the morning orders

The branch at **Nguyễn Huệ** sold ${part * 37} cups before nine. That is *more than last week*, although the new \`loyalty_${part}\` discount had already ended and two machines were being repaired. See the [full report](https://example.com/reports/${part}) for every hour of the day, with the names of the people who worked the counter.

Most customers came back within ten days. They ordered by phone, paid at the counter and seldom waited longer than four minutes, which is what the team had hoped for when it changed the shifts.

`,
  (part) => `1. Compare branch ${part} with the others:
   - orders by hour, without the ones that were cancelled
   - returning customers, **not** counting staff
2. Ask the baristas what they would change
3. Write the proposal and send it to the owners

> Nobody should wait longer than five minutes in week ${part}.

`,
  (part) => `\`\`\`typescript
export async function revenueOfWeek${part}(branch: string): Promise<number> {
  const orders = await shop.orders({ branch, week: ${part}, status: 'paid' })
  // Cancelled orders keep their total, so they are left out here.
  return orders.filter((order) => !order.cancelled).reduce((sum, order) => sum + order.total, 0)
}

for (const branch of await shop.branches()) {
  console.log(branch.name, await revenueOfWeek${part}(branch.id))
}
\`\`\`

`,
  (part) => `| Branch | Orders | Revenue | Change |
| --- | ---: | ---: | :-: |
${['Nguyễn Huệ', 'Thảo Điền', 'Phú Nhuận', 'Bình Thạnh', 'Gò Vấp', 'Tân Bình'].map((name, row) => `| ${name} | ${part * 31 + row} | ${part * 4_120_000 + row} ₫ | +${row} % |`).join('\n')}

`,
  (
    part,
  ) => `The margin of week ${part} is $m_{${part}} = 1 - \\frac{c}{r}$ with the costs $c$ and the revenue $r$. Over all branches:

$$
M = \\sum_{i=1}^{${part}} \\frac{r_i - c_i}{r_i}
$$

`,
]
