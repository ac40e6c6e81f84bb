namespace Game.Account.Modes;

/// <summary>Distributes parties over the teams of a match without splitting any: bin packing.</summary>
/// <remarks>The search for a match and its lobby both ask here, so that nobody is sent to a lobby that has to split the party.</remarks>
public static class TeamAssignment
{
    /// <summary>Finds a team for each party, if possible the one in which the party already is.</summary>
    /// <param name="parties">The number of people in each party, and the index of their present team; -1 for none.</param>
    /// <param name="teams">The number of teams.</param>
    /// <param name="teamSize">The most people in a team. The result is exact for up to six, and may miss a way to fit larger teams.</param>
    /// <returns>The index of each party's team; null if the parties do not fit.</returns>
    public static int[]? Find(IReadOnlyList<(int People, int Team)> parties, int teams, int teamSize) =>
        Find(parties, teams, teamSize, canStay: true) ?? Find(parties, teams, teamSize, canStay: false);

    /// <param name="canStay">Whether parties stay in their team even where another one would leave more room for the rest.</param>
    private static int[]? Find(IReadOnlyList<(int People, int Team)> parties, int teams, int teamSize, bool canStay)
    {
        var (free, found) = (Enumerable.Repeat(teamSize, teams).ToArray(), new int[parties.Count]);
        foreach (var party in Enumerable.Range(0, parties.Count).OrderByDescending(party => parties[party].People))
        {
            var (people, present) = parties[party];

            // The fullest team that can take the party, so that the others stay open for larger ones.
            var team = Enumerable.Range(0, teams).Where(team => free[team] >= people)
                .OrderBy(team => canStay && team == present ? 0 : free[team]).ThenBy(team => team != present).FirstOrDefault(-1);
            if (team < 0)
                return null;

            found[party] = team;
            free[team] -= people;
        }

        return found;
    }
}
