using Game.Account.Routes;
using Protos;

namespace Backend.Matches;

/// <summary>Players who enter one match together; often there is just one.</summary>
/// <param name="TeamId">On whose side they are.</param>
/// <param name="Mode">What they want to play.</param>
/// <param name="Score">How good they are.</param>
/// <param name="News">How they hear of their match.</param>
internal sealed record Party(string TeamId, IReadOnlyList<string> PlayerIds, DataGameMode Mode, int Score, Push<FindMatchAnswer> News)
{
    /// <summary>The match counts for the special event and costs its energy.</summary>
    public bool IsPayingEnergy { get; init; }

    /// <summary>The address from which they look for it, see <see cref="Hosting.Origin"/>; none within this program.</summary>
    public string? Origin { get; init; }

    /// <summary>Hears that the search is over, whether it found a match or not.</summary>
    public Action? Ended { get; init; }
}
