using Protos;

namespace Game.Account.Matches;

/// <summary>Reads a player's result of a match.</summary>
public static class PlayerExitArgsExtensions
{
    private const string Guard = "guard";

    extension(PlayerExitArgs match)
    {
        public bool IsWin => IsWinningPlace(match.RankPosition, match.IsDeathmatch);

        /// <summary>The number of defeated players and bots, without guards.</summary>
        public int AnimalKills => match.Kills.Count(static kill => !IsGuard(kill.OtherCharID));

        public int GuardKills => match.Kills.Count - match.AnimalKills;
    }

    /// <summary>Whether a placement wins the match. In deathmatches, the best player of the winning team is first, and the others are second.</summary>
    public static bool IsWinningPlace(int place, bool isDeathmatch) => place == 1 || (isDeathmatch && place == 2);

    public static bool IsGuard(string charId) => charId.Contains(Guard, StringComparison.Ordinal);
}
