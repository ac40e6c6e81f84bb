using Game.Account.Routes;
using Protos;

namespace Game.Account.Cheats;

/// <summary>What whoever tries the game out may do to his account, on servers that allow cheats.</summary>
[Routes("metagame.cheatsHandler")]
public interface ICheats
{
    /// <summary>Gives the player something of each kind.</summary>
    Task<RewardList> GiveMultipleRewards();

    /// <summary>Makes the player one of those who see more ads, or fewer, until his next login.</summary>
    /// <param name="segment">An <see cref="Ads.AdsSegment"/>.</param>
    Task<DefaultAnswer> SetAdsSegment(DefaultInt32Args segment);
}
