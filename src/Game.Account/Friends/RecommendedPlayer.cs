namespace Game.Account.Friends;

/// <summary>A player suggested as a friend.</summary>
public sealed record RecommendedPlayer
{
    public string PlayerId { get; init; } = "";
    public RecommendedPlayerSource Source { get; init; }

    /// <summary>When the player was added to the list, in Unix seconds.</summary>
    public long IncludedAt { get; init; }

    /// <summary>The kind of match for a team size.</summary>
    public static RecommendedPlayerSource FindSource(int teamSize) => teamSize is >= 2 and <= 5 ? (RecommendedPlayerSource)(teamSize - 1) : RecommendedPlayerSource.Unknown;
}
