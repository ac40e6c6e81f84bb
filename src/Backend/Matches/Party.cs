using Game.Account;
using Game.Account.Characters;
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
    /// <summary>That of the animal with which they come; of several, the highest.</summary>
    public int Level { get; init; }

    /// <summary>The match counts for the special event and costs its energy.</summary>
    public bool IsPayingEnergy { get; init; }

    /// <summary>The address from which they look for it, see <see cref="Hosting.Origin"/>; none within this program.</summary>
    public string? Origin { get; init; }

    /// <summary>Hears that the search is over, whether it found a match or not.</summary>
    public Action? Ended { get; init; }

    /// <summary>The level of the animal that a player has chosen.</summary>
    public static int LevelOf(PlayerAccount account) => (int)(CharacterRules.Find(account, account.Inventory.Data.SelectedCharId)?.Level ?? 0);
}
