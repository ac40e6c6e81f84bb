using Game.Account.Rewards;
using Protos;

namespace Game.Metagame.Rewards;

/// <summary>What the account has got, and the player has yet to see.</summary>
/// <param name="News">What of it he did not have before, which only whoever has booked it can tell.</param>
public record CollectedRewards(IReadOnlyList<Reward> Rewards, RewardsDelta News)
{
    public static CollectedRewards None { get; } = new([], RewardsDelta.None);

    /// <summary>Tokens of a single animal or item that he has.</summary>
    public bool AreTokens => Rewards is [{ IsCharacter: true } or { IsItem: true }] && News.NewEarnedCharacters.Count + News.NewEarnedItems.Count == 0;

    public CollectedRewards Where(Func<Reward, bool> isMeant) => this with { Rewards = [.. Rewards.Where(isMeant)] };
}
