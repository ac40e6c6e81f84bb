using Game.Account.Routes;
using Protos;

namespace Game.Account.Seasons;

/// <summary>Moves the player to the next season.</summary>
[Routes("metagame.playerHandler")]
public interface ISeasons
{
    /// <summary>The changes to the account at the end of a season.</summary>
    static readonly Push<SeasonReset> Reset = new("metagame.seasonHandler.seasonResetReceived");

    /// <summary>Marks the current season as seen.</summary>
    Task<DefaultAnswer> UpdateSeasonSeen(DefaultArgs args);

    /// <summary>Ends the player's season if it is over. The changes arrive as <see cref="Reset"/>.</summary>
    Task<DefaultAnswer> ProcessSeasonResetAsync(DefaultArgs args);
}
