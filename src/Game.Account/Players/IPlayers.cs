using Game.Account.Routes;
using Protos;

namespace Game.Account.Players;

/// <summary>Changes the player's own account.</summary>
[Routes("metagame.playerHandler")]
public interface IPlayers
{
    /// <summary>The player's statistics, including matches played on other devices.</summary>
    static readonly Push<PlayerStats> Experienced = new("metagame.playerHandler.experienced");

    [RefusesByCode] Task<DefaultAnswer> ChangeName(DefaultArgs name);

    /// <summary>Sets the player's country.</summary>
    Task<DefaultAnswer> UpdateLocale(DefaultArgs country);

    /// <summary>Selects the character for the next matches.</summary>
    [Panics] Task<DefaultAnswer> ChangeChar(DefaultArgs charId);

    /// <summary>Exchanges gems for the gold that the player lacks.</summary>
    [Panics] Task<DefaultAnswer> ExchangeGems(ExchangeGemsArgs args);

    /// <summary>Returns a player's public profile.</summary>
    [RefusesByCode, ChangesNothing] Task<GetMetagamePlayerProfileAnswer> GetMetagamePlayerProfile(DefaultArgs playerId);

    /// <summary>Claims the rewards of a letter.</summary>
    Task<RewardList> ClaimReward(DefaultArgs id);

    /// <summary>Refills the energy for the special event if it is due.</summary>
    Task<PlayerRefillEventEnergyAnswer> RefillEventEnergy(DefaultArgs args);
}
