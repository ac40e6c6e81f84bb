using Protos;

namespace Game.Account.Prestige;

/// <summary>The configuration of prestige titles.</summary>
public sealed class MetagamePrestigeConfig
{
    private ConfigPrestige _prestige = new();

    /// <summary>The tiers, lowest title first.</summary>
    public IEnumerable<PrestigeTier> Tiers => _prestige.Tiers.OrderBy(static tier => tier.Title);

    public void UpdateConfig(ConfigPrestige configPrestige) => _prestige = configPrestige;

    public PrestigeTier? GetTierForTitle(PrestigeTitle prestigeTitle) => _prestige.Tiers.FirstOrDefault(tier => tier.Title == prestigeTitle);

    public float GetHandicapForTitle(PrestigeTitle title) => GetTierForTitle(title)?.HandicapFactor ?? 0;

    /// <summary>The highest title for a number of character trophies.</summary>
    public PrestigeTitle GetTitleForScore(int score) => Tiers.LastOrDefault(tier => tier.ScoreToUnlock <= score)?.Title ?? PrestigeTitle.None;

    /// <summary>The title that a step of the mastery road unlocks.</summary>
    public PrestigeTitle GetTitleForMasteryRoadStep(int score) => Tiers.FirstOrDefault(tier => tier.ScoreToUnlock == score)?.Title ?? PrestigeTitle.None;

    /// <summary>The share by which a title increases the gold for matches.</summary>
    public float GetGoldBattleBoostForTitle(PrestigeTitle title) => GetTierForTitle(title) is { } tier ? tier.GetCurrencyBoost("soft") / 100f : 0;

    /// <inheritdoc cref="GetGoldBattleBoostForTitle"/>
    public float GetGoldBattleBoostForScore(int score) => GetGoldBattleBoostForTitle(GetTitleForScore(score));

    public int GetGoldBattleBonusForScore(int score, int goldEarned) => (int)MathF.Ceiling(GetGoldBattleBoostForScore(score) * goldEarned);
}
