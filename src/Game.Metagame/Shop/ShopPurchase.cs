using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>What a purchase has brought.</summary>
/// <param name="TransactionId">Empty unless it was paid in real money.</param>
public sealed record ShopPurchase(IReadOnlyList<Reward> Rewards, RewardsDelta News, string TransactionId = "") : CollectedRewards(Rewards, News);
