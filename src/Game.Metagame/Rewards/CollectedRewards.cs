using Game.Account.Rewards;
using Protos;

namespace Game.Metagame.Rewards;

/// <summary>What the player has got on a road.</summary>
/// <param name="News">What of it he did not have before.</param>
public sealed record CollectedRewards(IReadOnlyList<Reward> Rewards, RewardsDelta News)
{
    public static CollectedRewards None { get; } = new([], RewardsDelta.None);

    /// <summary>Tokens of a single animal or item that he has.</summary>
    public bool AreTokens => Rewards is [{ IsCharacter: true } or { IsItem: true }] && News.NewEarnedCharacters.Count + News.NewEarnedItems.Count == 0;
}
