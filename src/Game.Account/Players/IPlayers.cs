using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>What players do with their own accounts.</summary>
[Routes("metagame.playerHandler")]
public interface IPlayers
{
    /// <summary>How much the player has played, wherever that was.</summary>
    static readonly Push<PlayerStats> Experienced = new("metagame.playerHandler.experienced");

    [RefusesByCode] Task<DefaultAnswer> ChangeName(DefaultArgs name);

    /// <summary>Says in which country the player is.</summary>
    Task<DefaultAnswer> UpdateLocale(DefaultArgs country);

    /// <summary>Takes a character into the next matches.</summary>
    [Panics] Task<DefaultAnswer> ChangeChar(DefaultArgs charId);

    /// <summary>Pays with gems for gold that the player lacks.</summary>
    [Panics] Task<DefaultAnswer> ExchangeGems(ExchangeGemsArgs args);

    /// <summary>Shows what everybody may know of a player.</summary>
    [RefusesByCode, ChangesNothing] Task<GetMetagamePlayerProfileAnswer> GetMetagamePlayerProfile(DefaultArgs playerId);

    /// <summary>Fetches a present from the player's mail.</summary>
    Task<RewardList> ClaimReward(DefaultArgs id);

    /// <summary>Brings the energy for the special event up to date.</summary>
    Task<PlayerRefillEventEnergyAnswer> RefillEventEnergy(DefaultArgs args);
}
