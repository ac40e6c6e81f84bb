namespace Game.Match.Rulesets;

/// <summary>A match of teams that come back until the time is up.</summary>
public sealed partial class RulesetDataTDM : RulesetData
{
    /// <summary>In seconds.</summary>
    [Field] public float MatchDuration { get; set; } = 150;

    /// <summary>What the match adds to its arena.</summary>
    [Field] public SceneObject? MapObstacles { get; set; }
}
