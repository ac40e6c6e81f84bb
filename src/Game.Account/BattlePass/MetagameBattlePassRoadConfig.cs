using Protos;

namespace Game.Account.BattlePass;

/// <summary>What brings points on the battle pass, and what they cost.</summary>
public sealed class MetagameBattlePassRoadConfig
{
    private ConfigBattlePass _config = new();

    public int PointsPerKill => _config.BattlePassPointsPerKill;

    /// <summary>How many tiers one purchase may cover.</summary>
    public int MaxTiersBuyAtATime => _config.MaxTiersBuyAtATime;

    public float PointsPricesStartValue => _config.PointsPricesStartValue;
    public float PointsPriceMultiplier => _config.PointsPriceMultiplier;

    public void UpdateConfig(ConfigBattlePass? config) => _config = config ?? new ConfigBattlePass();

    /// <summary>What points cost, in gems.</summary>
    public int GetPointsCost(int pointsAmount) => (int)MathF.Ceiling(PointsPricesStartValue + PointsPriceMultiplier * pointsAmount);
}
