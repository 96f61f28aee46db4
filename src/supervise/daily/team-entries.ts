import type { SupervisionTeam } from '@app/api/v2/progress/daily-plan.model';

export interface TeamEntry {
  id: string;
  /** Indented, with the mark of its branch. */
  name: string;
  isFirst: boolean;
  /** Its members. */
  children: { id: string; teamId: string; teamName: string; name: string }[];
}

/** The tree of supervision teams as a list, each team followed by its own. */
export function teamEntries(teams: SupervisionTeam[]): TeamEntry[] {
  const ids = new Set(teams.map(({ id }) => id));
  const listed = (siblings: SupervisionTeam[], depth: number): TeamEntry[] =>
    siblings.flatMap(({ id, name, members }, index) => [
      {
        id,
        name: '\u3000'.repeat(depth) + (index === siblings.length - 1 ? '└' : '├') + name,
        isFirst: !depth,
        children: (members ?? []).map((member) => ({
          id: member.accountNumber,
          teamId: id,
          teamName: name,
          name: member.name,
        })),
      },
      ...listed(
        teams.filter(({ parentId }) => parentId === id),
        depth + 1,
      ),
    ]);
  return listed(
    teams.filter(({ parentId }) => !ids.has(parentId!)),
    0,
  );
}
