using Protos;

namespace Game.Screens.Matchmaking;

/// <summary>The one way into a match, wherever the player comes from.</summary>
public sealed class MatchEntry
{
    /// <summary>Takes the player into a match. Once he has left it, or does not want to wait any longer, he is in the menus again.</summary>
    /// <param name="wish">What he wants beyond a match of the mode that his team has chosen.</param>
    public void Play(MatchWish? wish = null)
    {
        _ = wish;
    }
}

/// <summary>What a player wants of a match.</summary>
public sealed record MatchWish
{
    /// <summary>It counts for the special event, and costs its energy.</summary>
    public bool IsPayingEnergy { get; init; }

    /// <summary>Where the schedule of game modes is looked up; by default where the player's is.</summary>
    public string? GameModeSlotsGroup { get; init; }

    /// <summary>The match, if it is known: the player's team has found it, or he never left it.</summary>
    public DataMatchInfo? Match { get; init; }

    /// <summary>The player comes from the saga map, and goes back there.</summary>
    public bool IsFromSagaMap { get; init; }
}
