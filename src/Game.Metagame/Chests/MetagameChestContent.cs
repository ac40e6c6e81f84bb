using Game.Account.Chests;
using Game.Account.Rewards;
using Protos;

namespace Game.Metagame.Chests;

/// <summary>The contents of a chest.</summary>
/// <param name="Chest">The chest when it was opened.</param>
/// <param name="News">The contents that are new to the player.</param>
/// <param name="Caches">Caches that include the contents: the player's own, or copies while the contents can be re-rolled.</param>
public sealed record MetagameChestContent(MetagameChest Chest, IReadOnlyList<Reward> OriginalRewards, RewardsDelta News, ReRollContent ReRollContent, MetagameCacheCollection Caches);
