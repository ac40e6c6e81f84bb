using Game.Account.Bans;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Bans;

/// <summary>Finds the player whom an operator's command means.</summary>
public static class PlayerSearch
{
    /// <summary>The number of accounts that the server looks through at a time. That takes some milliseconds, in which other requests wait.</summary>
    private const int AccountsPerStep = 1000;

    /// <summary>The number of players listed when several share a name.</summary>
    private const int MostNamesakes = 10;

    /// <param name="text">The player's id, its eight public characters, or the name.</param>
    /// <returns>The player's id.</returns>
    /// <exception cref="RequestException">No player has this name, or several do.</exception>
    public static async Task<string> Find(IModeration moderation, string text, int accountsPerStep = AccountsPerStep)
    {
        var (found, end) = (new List<FoundPlayer>(), 0L);
        do
        {
            var step = await moderation.FindPlayers(new FindPlayersArgs { Player = text, After = end, Accounts = accountsPerStep }).ConfigureAwait(false);
            found.AddRange(step.Players);
            end = step.End;
        }
        while (end != 0 && found.Count < MostNamesakes);

        return found switch
        {
            [var only] => only.Id,
            [] => throw new RequestException(QuenzaCodes.NotFound, PlayerIds.IsValidDisplayablePlayerID(text.ToLowerInvariant())
                ? $"No account here has the ID or the name {text}. Bots and guests have IDs, too, but no accounts."
                : $"There is no player \"{text}\" here. Write the name with all its capitals, or the ID in the player's profile, such as 4f1c09ab."),
            _ => throw new RequestException(QuenzaCodes.Conflict, $"Several players are called \"{text}\". Use the ID of the one you mean:\n{string.Join('\n', found.Take(MostNamesakes).Select(Describe))}"),
        };
    }

    private static string Describe(FoundPlayer player) => $"{PlayerIds.DisplayablePlayerId(player.Id)}  {player.Trophies} trophies";
}
