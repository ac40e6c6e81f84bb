using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>What the player has fetched on the map.</summary>
/// <param name="Sources">Where each of the rewards comes from, as the server names it for reports.</param>
public sealed record SagaMapLoot(IReadOnlyList<Reward> Rewards, RewardsDelta News, IReadOnlyList<string> Sources) : CollectedRewards(Rewards, News);
