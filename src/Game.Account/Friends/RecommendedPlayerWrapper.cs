namespace Game.Account.Friends;

/// <summary>The stored list of suggested friends, in the order in which the player met them.</summary>
public sealed class RecommendedPlayerWrapper
{
    public OrderedDictionary<string, RecommendedPlayer> RecommendedPlayers { get; set; } = [];
}
