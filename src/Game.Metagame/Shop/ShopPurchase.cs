using Game.Account.Rewards;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>What a purchase has brought. The account has it already.</summary>
/// <param name="News">What the player did not have before; none where only the rewards themselves tell.</param>
/// <param name="TransactionId">Empty unless it was paid in real money.</param>
public sealed record ShopPurchase(IReadOnlyList<Reward> Rewards, RewardsDelta? News, string TransactionId = "");
