using Protos;

namespace Game.Account.BattlePass;

/// <summary>The points for kills, and the prices of points.</summary>
public sealed class MetagameBattlePassRoadConfig
{
    private ConfigBattlePass _config = new();

    public int PointsPerKill => _config.BattlePassPointsPerKill;

    /// <summary>The number of tiers that one purchase may cover.</summary>
    public int MaxTiersBuyAtATime => _config.MaxTiersBuyAtATime;

    public float PointsPricesStartValue => _config.PointsPricesStartValue;
    public float PointsPriceMultiplier => _config.PointsPriceMultiplier;

    public void UpdateConfig(ConfigBattlePass? config) => _config = config ?? new ConfigBattlePass();

    /// <summary>The price of points in gems.</summary>
    public int GetPointsCost(int pointsAmount) => (int)MathF.Ceiling(PointsPricesStartValue + PointsPriceMultiplier * pointsAmount);
}
