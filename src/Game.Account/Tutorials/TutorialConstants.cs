using System.Collections.Immutable;

namespace Game.Account.Tutorials;

/// <summary>The possessions of new players, and the rewards of the tutorial matches.</summary>
public static class TutorialConstants
{
    /// <summary>The number of matches against bots after the first match.</summary>
    public const int Matches = 2;

    /// <summary>The number of all matches in the tutorial.</summary>
    public const int MatchesToLearn = 1 + Matches;

    /// <summary>The number of opponents and guards in these matches together.</summary>
    public const int MostKills = 28;

    /// <summary>The upgrade that players buy between these matches.</summary>
    public const string FirstUpgrade = "1.1";

    public const int GoldReward = 15;
    public const int TrophiesReward = 42;
    public const string ChestReward = "tutorial";
    public const int InitialGold = 50;
    public const int InitialGems = 40;

    /// <summary>The starter animals. A new player chooses one, and wins the others later.</summary>
    public static ImmutableArray<string> InitialCharacters { get; } = ["gorilla", "cat", "buffalo"];
}
