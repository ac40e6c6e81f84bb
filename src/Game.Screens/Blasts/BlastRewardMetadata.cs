using Game.Metagame.Rewards;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>What a duck has hidden.</summary>
/// <param name="RewardProposed">What lay under it.</param>
/// <param name="Collected">What the account has got for it.</param>
/// <param name="IsGrandPrize">It is the jackpot of the last board.</param>
public readonly record struct BlastRewardMetadata(Reward RewardProposed, CollectedRewards Collected, bool IsJackpot, bool IsGrandPrize)
{
    public bool IsEmpty => RewardProposed.Category == RewardCategory.Empty;
}
