namespace Game.Match.Rulesets;

/// <summary>A match between teams whose players respawn until the time is up.</summary>
public sealed partial class RulesetDataTDM : RulesetData
{
    /// <summary>Duration of the match in seconds.</summary>
    [Field] public float MatchDuration { get; set; } = 150;

    /// <summary>The obstacles that are added to the arena while it is built.</summary>
    [Field] public SceneObject? MapObstacles { get; set; }
}
