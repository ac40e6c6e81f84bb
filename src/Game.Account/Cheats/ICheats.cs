using Game.Account.Routes;
using Protos;

namespace Game.Account.Cheats;

/// <summary>What whoever tries the game out may do to his account, on servers that allow cheats.</summary>
[Routes("metagame.cheatsHandler")]
public interface ICheats
{
    /// <summary>Gives the player something of each kind.</summary>
    Task<RewardList> GiveMultipleRewards();

    /// <summary>Gives the player what he names, as far as he can use it; chance decides what that leaves open.</summary>
    /// <returns>What he has got.</returns>
    Task<RewardList> GiveRewards(RewardList wanted);

    /// <summary>Makes the player one of those who see more ads, or fewer, until his next login.</summary>
    /// <param name="segment">An <see cref="Ads.AdsSegment"/>.</param>
    Task<DefaultAnswer> SetAdsSegment(DefaultInt32Args segment);
}
