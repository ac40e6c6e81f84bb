using Protos;

namespace Game.Account.Rewards;

/// <summary>The new possessions that rewards have added to an account.</summary>
public sealed record RewardsDelta(
    IReadOnlyList<string> NewEarnedCharacters,
    IReadOnlyList<(string CharId, string ItemKey)> NewEarnedItems,
    IReadOnlyList<(string CharId, uint SkinId)> NewEarnedSkins,
    IReadOnlyList<string> NewEarnedStickers,
    IReadOnlyList<Reward> NewPrimalInstincts,
    IReadOnlyList<Reward> NewUnlockedFeatures)
{
    public static RewardsDelta None { get; } = new([], [], [], [], [], []);
}
