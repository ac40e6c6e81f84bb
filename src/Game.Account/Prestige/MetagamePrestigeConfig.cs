using Protos;

namespace Game.Account.Prestige;

/// <summary>What the game configuration says about prestige titles.</summary>
public sealed class MetagamePrestigeConfig
{
    private ConfigPrestige _prestige = new();

    /// <summary>The tiers, lowest title first.</summary>
    public IEnumerable<PrestigeTier> Tiers => _prestige.Tiers.OrderBy(static tier => tier.Title);

    public void UpdateConfig(ConfigPrestige configPrestige) => _prestige = configPrestige;

    public PrestigeTier? GetTierForTitle(PrestigeTitle prestigeTitle) => _prestige.Tiers.FirstOrDefault(tier => tier.Title == prestigeTitle);

    public float GetHandicapForTitle(PrestigeTitle title) => GetTierForTitle(title)?.HandicapFactor ?? 0;
}
