using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>Rewards that the player has claimed on the saga map.</summary>
/// <param name="Sources">The source of each reward, as the server names it for analytics.</param>
public sealed record SagaMapLoot(IReadOnlyList<Reward> Rewards, RewardsDelta News, IReadOnlyList<string> Sources) : CollectedRewards(Rewards, News);
