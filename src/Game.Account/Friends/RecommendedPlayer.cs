namespace Game.Account.Friends;

/// <summary>Someone whom the player may want as a friend.</summary>
public sealed record RecommendedPlayer
{
    public string PlayerId { get; init; } = "";
    public RecommendedPlayerSource Source { get; init; }

    /// <summary>Unix seconds.</summary>
    public long IncludedAt { get; init; }

    /// <summary>The kind of match that teams of a size play.</summary>
    public static RecommendedPlayerSource FindSource(int teamSize) => teamSize is >= 2 and <= 5 ? (RecommendedPlayerSource)(teamSize - 1) : RecommendedPlayerSource.Unknown;
}
