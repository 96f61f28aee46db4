import type { PartnerMember } from '@app/api/v2/organisation/partner.model';
import { MemberType, type EvaluationMember } from '@app/api/v2/safety/safety-evaluation.model';
import { toast } from '@app/core/toast';

type Candidate = Pick<PartnerMember, 'accountNumber' | 'name'>;

const isSame = ({ userId }: EvaluationMember, { accountNumber }: Candidate) => String(userId) === String(accountNumber);

/** The leader stays. A member whom the server knows stays marked, so that it learns of his removal. */
export function withoutMember(members: EvaluationMember[], member: EvaluationMember): EvaluationMember[] {
  if (member.type === MemberType.Leader) {
    toast('组长不能被移除！');
    return members;
  }
  return members.flatMap((one) => (one !== member ? one : one.id ? { ...one, isDeleted: true } : []));
}

export function withLeader(members: EvaluationMember[], leader: EvaluationMember): EvaluationMember[] {
  return members.map((one) => ({ ...one, type: one === leader ? MemberType.Leader : MemberType.Ordinary }));
}

/** The group after a pick: the chosen are in it, and the others are removed. */
export function withChosen(members: EvaluationMember[], chosen: Candidate[]): EvaluationMember[] {
  const isChosen = (member: EvaluationMember) => chosen.some((candidate) => isSame(member, candidate));
  const group = members.map((member) => (isChosen(member) ? { ...member, isDeleted: false } : member));
  for (const candidate of chosen) {
    if (group.some((member) => isSame(member, candidate))) continue;
    const { accountNumber: userId, name: userName } = candidate;
    group.push({ id: null, userId, userName, type: MemberType.Ordinary, isDeleted: false });
  }
  return group.filter((member) => !isChosen(member)).reduce(withoutMember, group);
}
