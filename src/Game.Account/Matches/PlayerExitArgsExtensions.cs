using Protos;

namespace Game.Account.Matches;

/// <summary>Reads a player's result of a match.</summary>
public static class PlayerExitArgsExtensions
{
    private const string Guard = "guard";

    extension(PlayerExitArgs match)
    {
        public bool IsWin => match.RankPosition == 1;

        /// <summary>The number of defeated players and bots, without guards.</summary>
        public int AnimalKills => match.Kills.Count(static kill => !IsGuard(kill.OtherCharID));

        public int GuardKills => match.Kills.Count - match.AnimalKills;
    }

    public static bool IsGuard(string charId) => charId.Contains(Guard, StringComparison.Ordinal);
}
