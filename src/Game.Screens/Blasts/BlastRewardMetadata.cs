using Game.Metagame.Rewards;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>The reward that was hidden under a duck.</summary>
/// <param name="RewardProposed">The reward under the duck.</param>
/// <param name="Collected">The rewards that the account has received for it.</param>
/// <param name="IsGrandPrize">Whether it is the jackpot of the last board.</param>
public readonly record struct BlastRewardMetadata(Reward RewardProposed, CollectedRewards Collected, bool IsJackpot, bool IsGrandPrize)
{
    public bool IsEmpty => RewardProposed.Category == RewardCategory.Empty;
}
