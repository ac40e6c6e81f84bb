using Game.Account.Chests;
using Game.Account.Rewards;
using Protos;

namespace Game.Metagame.Chests;

/// <summary>What was in a chest.</summary>
/// <param name="Chest">As it was when it was opened.</param>
/// <param name="News">What of it is new to the player.</param>
/// <param name="Caches">Have the contents: the player's own or, while he may draw again, copies.</param>
public sealed record MetagameChestContent(MetagameChest Chest, IReadOnlyList<Reward> OriginalRewards, RewardsDelta News, ReRollContent ReRollContent, MetagameCacheCollection Caches);
