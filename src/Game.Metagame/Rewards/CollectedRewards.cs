using Game.Account.Rewards;
using Protos;

namespace Game.Metagame.Rewards;

/// <summary>Rewards that the account has received and a screen should show.</summary>
/// <param name="News">The rewards that the player did not have before. Only the code that adds rewards to the account can tell.</param>
public record CollectedRewards(IReadOnlyList<Reward> Rewards, RewardsDelta News)
{
    public static CollectedRewards None { get; } = new([], RewardsDelta.None);

    /// <summary>True if the reward is tokens of a single character or item that the player already has.</summary>
    public bool AreTokens => Rewards is [{ IsCharacter: true } or { IsItem: true }] && News.NewEarnedCharacters.Count + News.NewEarnedItems.Count == 0;

    public CollectedRewards Where(Func<Reward, bool> isMeant) => this with { Rewards = [.. Rewards.Where(isMeant)] };
}
