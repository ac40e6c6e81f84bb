namespace Game.Account.Friends;

/// <summary>Someone whom the player may want as a friend.</summary>
public sealed record RecommendedPlayer
{
    public string PlayerId { get; init; } = "";
    public RecommendedPlayerSource Source { get; init; }

    /// <summary>Unix seconds.</summary>
    public long IncludedAt { get; init; }
}
