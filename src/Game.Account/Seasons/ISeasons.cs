using Game.Account.Routes;
using Protos;

namespace Game.Account.Seasons;

/// <summary>Leads players from season to season.</summary>
[Routes("metagame.playerHandler")]
public interface ISeasons
{
    /// <summary>Brings what a new season has made of the account.</summary>
    static readonly Push<SeasonReset> Reset = new("metagame.seasonHandler.seasonResetReceived");

    /// <summary>The player has seen that a new season has begun.</summary>
    Task<DefaultAnswer> UpdateSeasonSeen(DefaultArgs args);

    /// <summary>Ends the player's season if it is over; news comes as <see cref="Reset"/>.</summary>
    Task<DefaultAnswer> ProcessSeasonResetAsync(DefaultArgs args);
}
