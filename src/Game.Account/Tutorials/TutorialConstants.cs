using System.Collections.Immutable;

namespace Game.Account.Tutorials;

/// <summary>What players begin with, and what the matches of the tutorial bring.</summary>
public static class TutorialConstants
{
    /// <summary>How many matches against bots follow the first one.</summary>
    public const int Matches = 2;

    /// <summary>What players improve between these matches.</summary>
    public const string FirstUpgrade = "1.1";

    public const int GoldReward = 15;
    public const int TrophiesReward = 42;
    public const string ChestReward = "tutorial";
    public const int InitialGold = 50;
    public const int InitialGems = 40;

    /// <summary>Those among whom a new player chooses; he wins the others later.</summary>
    public static ImmutableArray<string> InitialCharacters { get; } = ["gorilla", "cat", "buffalo"];
}
