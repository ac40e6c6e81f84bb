using Game.Match.Simulation;

namespace Game.Match.Rulesets;

/// <summary>How players of a team are knocked down and get up again.</summary>
public sealed partial class TeamData : DataAsset
{
    [Field] public float TimeToDieSeconds { get; set; } = 12;
    [Field] public float TimeToReviveSeconds { get; set; } = 30;

    /// <summary>The ticks that a helping team mate gives back each tick.</summary>
    [Field] public int ReviveSpeed { get; set; } = 5;

    /// <summary>By how much that falls with each revival.</summary>
    [Field] public int ReviveSlowdown { get; set; }

    [Field] public int MaxReviveCount { get; set; } = 10;

    /// <summary>By which part of itself the body of who lies on the ground is wider.</summary>
    [Field] public float AdditionalColliderPercentWhenOnGround { get; set; } = 0.3f;

    [Field] public float MinReviveLifePercent { get; set; } = 0.2f;
    [Field] public float MaxReviveLifePercent { get; set; } = 0.5f;

    public int TimeToDieTicks => (int)(TimeToDieSeconds * GameConstants.TicksPerSecond);
    public int TimeToReviveTicks => (int)(TimeToReviveSeconds * GameConstants.TicksPerSecond);
}
