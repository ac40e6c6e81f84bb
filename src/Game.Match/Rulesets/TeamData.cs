using Game.Match.Simulation;

namespace Game.Match.Rulesets;

/// <summary>Settings for the knock-down and revival of players in teams.</summary>
public sealed partial class TeamData : DataAsset
{
    [Field] public float TimeToDieSeconds { get; set; } = 12;
    [Field] public float TimeToReviveSeconds { get; set; } = 30;

    /// <summary>Ticks of life that a helping teammate adds in each tick.</summary>
    [Field] public int ReviveSpeed { get; set; } = 5;

    /// <summary>The amount by which the speed falls with each revival.</summary>
    [Field] public int ReviveSlowdown { get; set; }

    [Field] public int MaxReviveCount { get; set; } = 10;

    /// <summary>The share by which the collider of a knocked-down player is wider.</summary>
    [Field] public float AdditionalColliderPercentWhenOnGround { get; set; } = 0.3f;

    [Field] public float MinReviveLifePercent { get; set; } = 0.2f;
    [Field] public float MaxReviveLifePercent { get; set; } = 0.5f;

    public int TimeToDieTicks => (int)(TimeToDieSeconds * GameConstants.TicksPerSecond);
    public int TimeToReviveTicks => (int)(TimeToReviveSeconds * GameConstants.TicksPerSecond);
}
