using Game.Account;
using Game.Account.Characters;
using Game.Account.Routes;
using Protos;

namespace Backend.Matches;

/// <summary>Players who enter a match together, often just one.</summary>
/// <param name="TeamId">The id of their team in the match.</param>
/// <param name="Mode">The game mode that they want to play.</param>
/// <param name="Score">Their trophies, by which similar players are matched.</param>
/// <param name="News">The push that tells them about their match.</param>
internal sealed record Party(string TeamId, IReadOnlyList<string> PlayerIds, DataGameMode Mode, int Score, Push<FindMatchAnswer> News)
{
    /// <summary>The level of the animal that they play; of several animals, the highest.</summary>
    public int Level { get; init; }

    /// <summary>True if the match counts for the special event and costs event energy.</summary>
    public bool IsPayingEnergy { get; init; }

    /// <summary>The address from which they search, see <see cref="Hosting.Origin"/>; null within this process.</summary>
    public string? Origin { get; init; }

    /// <summary>The number of times that the server waits for a room before it gives up. For a player without a team, the client repeats the search.</summary>
    public int Tries { get; init; } = 1;

    /// <summary>Called when the search is over, with or without a match.</summary>
    public Action? Ended { get; init; }

    /// <summary>The level of the player's selected animal.</summary>
    public static int LevelOf(PlayerAccount account) => (int)(CharacterRules.Find(account, account.Inventory.Data.SelectedCharId)?.Level ?? 0);
}
