using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>The rewards of a purchase.</summary>
/// <param name="TransactionId">Empty unless the player paid real money.</param>
public sealed record ShopPurchase(IReadOnlyList<Reward> Rewards, RewardsDelta News, string TransactionId = "") : CollectedRewards(Rewards, News);
