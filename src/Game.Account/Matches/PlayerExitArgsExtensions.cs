using Protos;

namespace Game.Account.Matches;

/// <summary>Reads how a match ended for a player.</summary>
public static class PlayerExitArgsExtensions
{
    private const string Guard = "guard";

    extension(PlayerExitArgs match)
    {
        public bool IsWin => match.RankPosition == 1;

        /// <summary>Kills of players and bots, without guards.</summary>
        public int AnimalKills => match.Kills.Count(static kill => !IsGuard(kill.OtherCharID));

        public int GuardKills => match.Kills.Count - match.AnimalKills;
    }

    public static bool IsGuard(string charId) => charId.Contains(Guard, StringComparison.Ordinal);
}
